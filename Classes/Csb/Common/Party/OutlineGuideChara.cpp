#include "Csb/Common/Party/OutlineGuideChara.h"

bool OutlineGuideChara::init() {
    OutlineSimpleCsb::init();
    setVisible(false);
    return true;
}

// For popups in which the character is there at once, without the entrance that show() plays.
void OutlineGuideChara::replacePlaceholder(engine::Node* placeholder) {
    if (!placeholder->parent()) return;  // need() returns such a node if the layout lacks the wanted one
    setAnchor(placeholder->anchor());
    setPosition(placeholder->position());
    placeholder->parent()->addChild(this);
    placeholder->removeFromParent();
    showWait();
}

void OutlineGuideChara::show() {
    playAnimation("in", [this] { showWait(); });
}

void OutlineGuideChara::hide(Ended hidden) {
    playAnimation("out", [this, hidden = std::move(hidden)] {
        setVisible(false);
        if (hidden) hidden();
    });
}
