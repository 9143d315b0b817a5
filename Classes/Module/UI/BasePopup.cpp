#include "Module/UI/BasePopup.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include <ranges>

using namespace engine;

static Node* shadeOf(BasePopup* popup) { return popup->getCsb()->child("collision"); }

// Only the front popup shades what lies behind it: under several shades, the window that one came from would vanish.
static void shadeBehindFront(Node* parent) {
    constexpr float seconds = 0.18f;
    constexpr int tag = 1;
    bool isShaded = false;
    if (!parent) return;
    for (auto& child : parent->children() | std::views::reverse) {
        auto* popup = dynamic_cast<BasePopup*>(child.get());
        Node* shade = popup && !popup->isDeaf() ? shadeOf(popup) : nullptr;
        if (!shade) continue;
        shade->stopActionByTag(tag);
        shade->run(fadeTo(seconds, std::exchange(isShaded, true) ? 0 : 255), tag);
    }
}

void BasePopup::show(std::function<void()> shown) {
    setDeaf(false);
    if (Node* shade = shadeOf(this)) shade->setVisible(true);
    shadeBehindFront(parent());
    playAnimation("in", false, [this, shown = std::move(shown)] {
        shadeBehindFront(parent());  // another popup may have come meanwhile
        addBtnEvent();
        playAnimation("wait", true);
        if (shown) shown();
    });
}

void BasePopup::hide(std::function<void()> hidden) {
    if (isDeaf()) return;
    clearBtnFunc();
    // One that another popup covers, or did until now, has no shade that could fade away.
    if (Node* shade = shadeOf(this); shade && shade->opacity() == 0) shade->setVisible(false);
    leave("out", [hidden = std::move(hidden)] {
        ButtonWick::initBtn();  // what lies behind works at once
        if (hidden) hidden();
    });
    shadeBehindFront(parent());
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
        if (isOver()) return;
        Node* scene = _popup->parent();
        _popup->removeFromParent();
        shadeBehindFront(scene);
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
