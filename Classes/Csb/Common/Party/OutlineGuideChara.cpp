#include "Csb/Common/Party/OutlineGuideChara.h"

bool OutlineGuideChara::init() {
    OutlineSimpleCsb::init();
    setVisible(false);
    return true;
}

void OutlineGuideChara::waitInPlaceOf(engine::Node* placeholder) {
    if (!placeholder->parent()) return;
    setAnchor(placeholder->anchor());
    setPosition(placeholder->position());
    placeholder->parent()->addChild(this);
    placeholder->removeFromParent();
    showWait();
}

void OutlineGuideChara::show() {
    playAnimation("in", false, [this] { showWait(); });
}

void OutlineGuideChara::hide(Ended hidden) {
    playAnimation("out", false, [this, hidden = std::move(hidden)] {
        setVisible(false);
        if (hidden) hidden();
    });
}
