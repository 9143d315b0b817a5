#include "Module/UI/BasePopup.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include <algorithm>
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
        Node* shade = popup && !popup->isIgnoringTouches() ? shadeOf(popup) : nullptr;
        if (!shade) continue;
        shade->stopActionByTag(tag);
        shade->run(fadeTo(seconds, std::exchange(isShaded, true) ? 0 : 255), tag);
    }
}

void BasePopup::show(std::function<void()> shown) {
    ButtonWick::noticePopup();
    setIgnoringTouches(false);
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
    if (isIgnoringTouches()) return;
    ButtonWick::noticePopup();
    clearBtnFunc();
    // One that another popup covers, or did until now, has no shade that could fade away.
    if (Node* shade = shadeOf(this); shade && shade->opacity() == 0) shade->setVisible(false);
    leave("out", [hidden = std::move(hidden)] {
        ButtonWick::initBtn();  // what lies behind works at once
        if (hidden) hidden();
    });
    shadeBehindFront(parent());
}

// ---- Open popups ----

namespace {

struct OpenPopup {
    Node* opener;
    BasePopup* popup;  // not retained: its callbacks may retain the opener
    std::weak_ptr<void> life;

    bool isOver() const { return life.expired() || !popup->parent(); }
    bool isTwinOf(const BasePopup& other) const {
        return !popup->isIgnoringTouches() && typeid(*popup) == typeid(other) &&
               popup->getCsbName() == other.getCsbName();
    }
};
std::vector<OpenPopup> openPopups;

// A child of each opener, which leaves the scene with it and takes its popups along.
class Farewell : public Node {
public:
    static constexpr const char* title = "farewell";
    explicit Farewell(Node* opener) : _opener(opener) {}
    void onExit() override {
        Node::onExit();
        for (const OpenPopup& open : std::vector(openPopups)) {
            if (open.opener != _opener || open.isOver()) continue;
            Node* place = open.popup->parent();
            open.popup->removeFromParent();
            shadeBehindFront(place);
        }
    }

private:
    Node* _opener;
};

bool isOnItsWayOut(const Node* node) { return node && (node->isIgnoringTouches() || isOnItsWayOut(node->parent())); }

}  // namespace

void openPopup(Node* opener, BasePopup* popup, int z) {
    auto refuse = [popup](const char* why) { logWarning("%s does not open: %s", popup->getCsbName().c_str(), why); };
    Scene* scene = opener->scene();
    if (!scene || isOnItsWayOut(opener)) return refuse("who opens it is leaving");
    std::erase_if(openPopups, [](auto& open) { return open.isOver(); });
    if (std::ranges::any_of(openPopups, [=](auto& open) { return open.opener == opener && open.isTwinOf(*popup); }))
        return refuse("it is open already");
    // Node::attach() bypasses the overrides with which scenes and lists redirect their children.
    if (!opener->Node::lookUp(Farewell::title)) opener->Node::attach(make<Farewell>(opener), 0, Farewell::title);
    openPopups.push_back({opener, popup, popup->lifeToken()});
    scene->addChild(popup, z);
    popup->show();
}
