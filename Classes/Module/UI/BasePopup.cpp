#include "Module/UI/BasePopup.h"
#include "engine/scene/Scene.h"

using namespace engine;

void BasePopup::show(std::function<void()> shown) {
    setDeaf(false);
    playAnimation("in", false, [this, shown = std::move(shown)] {
        addBtnEvent();
        playAnimation("wait", true);
        if (shown) shown();
    });
}

void BasePopup::hide(std::function<void()> hidden) {
    if (isDeaf()) return;
    clearBtnFunc();
    leave("out", [hidden = std::move(hidden)] {
        ButtonWick::initBtn();  // what lies behind works at once
        if (hidden) hidden();
    });
}

namespace {

// A child of the opener for as long as its popup is open. When it leaves the scene with the opener, it removes the
// popup.
class PopupLink : public Node {
public:
    explicit PopupLink(BasePopup* popup) : _popup(popup), _life(popup->life()) {}

    bool isOver() const { return _life.expired() || !_popup->parent(); }
    bool holdsTwinOf(const BasePopup& other) const {
        return !isOver() && !_popup->isDeaf() && typeid(*_popup) == typeid(other) &&
               _popup->getCsbName() == other.getCsbName();
    }
    void onExit() override {
        Node::onExit();
        if (!isOver()) _popup->removeFromParent();
    }

private:
    BasePopup* _popup;  // not retained: its callbacks may retain the opener
    std::weak_ptr<void> _life;
};

bool isOnItsWayOut(const Node* node) { return node && (node->isDeaf() || isOnItsWayOut(node->parent())); }

}  // namespace

bool openPopup(Node* opener, BasePopup* popup, int z) {
    Scene* scene = opener->scene();
    if (!scene || isOnItsWayOut(opener)) return false;
    for (const RefPtr<Node>& child : std::vector(opener->children())) {
        auto* link = dynamic_cast<PopupLink*>(child.get());
        if (link && link->holdsTwinOf(*popup)) return false;
        if (link && link->isOver()) link->removeFromParent();
    }
    // Node::attach() bypasses the overrides with which scenes and lists redirect their children.
    opener->Node::attach(make<PopupLink>(popup), 0, "");
    scene->addChild(popup, z);
    popup->show();
    return true;
}
