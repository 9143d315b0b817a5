#include "Module/UI/BasePopup.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include <algorithm>
#include <ranges>

using namespace engine;

// Returns the shade: the dark layer that covers the screen behind a popup's window. Returns null if the layout has
// none.
static Node* shadeOf(BasePopup* popup) { return popup->getCsb()->child("collision"); }

// Called when a popup opens or closes. Lets only the front popup have a visible shade: under several shades, the popups
// behind it would be too dark to see.
static void showOnlyFrontShade(Node* parent) {
    constexpr float seconds = 0.18f;
    constexpr int fadeTag = 1;
    constexpr int visible = 255, invisible = 0;
    if (!parent) return;
    bool isFront = true;
    for (auto& child : parent->children() | std::views::reverse) {  // looks from the front to the back
        auto* popup = dynamic_cast<BasePopup*>(child.get());
        const bool isOpen = popup && !popup->isClosing();
        Node* shade = isOpen ? shadeOf(popup) : nullptr;
        if (!shade) continue;
        shade->stopActionByTag(fadeTag);
        shade->run(fadeTo(seconds, isFront ? visible : invisible), fadeTag);
        isFront = false;
    }
}

// Called before a popup closes. If another popup was in front, the shade of this popup is transparent, and the
// animation "out", which starts at full opacity, would let the shade flash. Hides the shade to prevent that.
static void hideTransparentShade(BasePopup* popup) {
    Node* shade = shadeOf(popup);
    if (shade && shade->opacity() == 0) shade->setVisible(false);
}

// Opens the popup with an animation. After the animation, its buttons work, and `shown` is called.
void BasePopup::show(std::function<void()> shown) {
    ButtonWick::guardAgainstHastyTaps();
    setIgnoringTouches(false);  // hide() has set this if the popup was open before
    if (Node* shade = shadeOf(this)) shade->setVisible(true);
    showOnlyFrontShade(parent());
    playAnimation("in", [this, shown = std::move(shown)] {
        showOnlyFrontShade(parent());  // again, as another popup may have opened during the animation
        addBtnEvent();                 // makes the popup's buttons work
        loopAnimation("wait");
        if (shown) shown();
    });
}

// Closes the popup with an animation. Then calls `hidden`, and removes the popup.
void BasePopup::hide(std::function<void()> hidden) {
    if (isClosing()) return;
    ButtonWick::guardAgainstHastyTaps();
    clearBtnFunc();  // the popup's own buttons do nothing any more
    hideTransparentShade(this);
    leave("out", [hidden = std::move(hidden)] {
        // After each tap, all buttons ignore taps for a moment. Ends this pause, so that the buttons behind the popup
        // work at once.
        ButtonWick::initBtn();
        if (hidden) hidden();
    });
    showOnlyFrontShade(parent());
}

// ---- Open popups ----

namespace {

struct OpenPopup {
    Node* opener;
    BasePopup* popup;  // a RefPtr could keep the popup and its opener in memory for ever
    std::weak_ptr<void> popupLife;

    bool isRemoved() const { return popupLife.expired() || !popup->parent(); }
    bool showsSameAs(const BasePopup& other) const {
        return typeid(*popup) == typeid(other) && popup->getCsbName() == other.getCsbName();
    }
};
std::vector<OpenPopup> openPopups;

// Removes the popups that a node (their opener) has opened, when this node leaves the scene. The remover is a child of
// the opener, and so leaves the scene together with it.
class PopupRemover : public Node {
public:
    static constexpr const char* nodeName = "popup_remover";
    explicit PopupRemover(Node* opener) : _opener(opener) {}
    void onExit() override {
        Node::onExit();
        const std::vector<OpenPopup> popups = openPopups;  // a copy, since removing a popup may open or remove others
        for (const OpenPopup& open : popups) {
            if (open.opener != _opener || open.isRemoved()) continue;
            Node* parent = open.popup->parent();
            open.popup->removeFromParent();
            showOnlyFrontShade(parent);
        }
    }

private:
    Node* _opener;
};

// Adds a PopupRemover to the opener, if it has none. The remover has to be a child of the opener itself, so that both
// leave the screen together. Scenes and lists override addChild(), and would add the remover to an inner node.
void addRemover(Node* opener) {
    const bool hasRemover = opener->Node::lookUpChild(PopupRemover::nodeName) != nullptr;
    if (!hasRemover) opener->Node::attach(make<PopupRemover>(opener), 0, PopupRemover::nodeName);
}

// Returns whether the node, or a node that contains it, is closing. A closing node plays its last animation, and
// ignores touches.
bool isLeavingScreen(const Node* node) {
    for (; node; node = node->parent())
        if (node->isIgnoringTouches()) return true;
    return false;
}

// Returns whether the opener already has the same popup open.
bool isOpenAlready(const Node* opener, const BasePopup& popup) {
    return std::ranges::any_of(openPopups, [&](const OpenPopup& open) {
        return open.opener == opener && !open.popup->isClosing() && open.showsSameAs(popup);
    });
}

}  // namespace

// Shows a popup in front of the opener's screen. Only logs a warning if the opener is closing or no longer on the
// screen, or if it has the same popup open already.
void openPopup(Node* opener, BasePopup* popup, int z) {
    Scene* scene = opener->scene();
    if (!scene || isLeavingScreen(opener)) {
        logWarning("%s does not open: who opens it is leaving", popup->getCsbName().c_str());
        return;
    }
    // Forgets the popups that have closed.
    std::erase_if(openPopups, [](const OpenPopup& open) { return open.isRemoved(); });
    if (isOpenAlready(opener, *popup)) {
        logWarning("%s does not open: it is open already", popup->getCsbName().c_str());
        return;
    }
    addRemover(opener);  // removes the popup when the opener leaves
    openPopups.push_back({opener, popup, popup->lifeToken()});
    scene->addChild(popup, z);  // nodes with a larger z are in front
    popup->show();
}
