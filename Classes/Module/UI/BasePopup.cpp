#include "Module/UI/BasePopup.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include <algorithm>
#include <ranges>

using namespace engine;

// The dark layer between a popup's window and the screen; null if the layout has none.
static Node* shadeOf(BasePopup* popup) { return popup->getCsb()->child("collision"); }

// Each popup has a shade, a dark layer over what is behind it. Of several open popups, only the front one shows its
// shade: under all of them, the others would be too dark to see.
static void showOnlyFrontShade(Node* parent) {
    constexpr float seconds = 0.18f;
    constexpr int fadeTag = 1;
    constexpr int visible = 255, invisible = 0;
    if (!parent) return;
    bool isFront = true;
    for (auto& child : parent->children() | std::views::reverse) {  // from the front to the back
        auto* popup = dynamic_cast<BasePopup*>(child.get());
        const bool isOpen = popup && !popup->isClosing();
        Node* shade = isOpen ? shadeOf(popup) : nullptr;
        if (!shade) continue;
        shade->stopActionByTag(fadeTag);
        shade->run(fadeTo(seconds, isFront ? visible : invisible), fadeTag);
        isFront = false;
    }
}

// The shade is transparent if another popup was in front. The animation "out", which starts at full opacity, would let
// it flash.
static void hideTransparentShade(BasePopup* popup) {
    Node* shade = shadeOf(popup);
    if (shade && shade->opacity() == 0) shade->setVisible(false);
}

// The popup opens over a dark layer, its shade. Its buttons work when the animation has ended, and they no longer move.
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

// Closes the popup with an animation. Afterwards, the player can use the buttons behind it at once.
void BasePopup::hide(std::function<void()> hidden) {
    if (isClosing()) return;
    // A player who taps quickly may still mean the popup. So buttons that spend coins, for example, ignore such taps.
    ButtonWick::guardAgainstHastyTaps();
    clearBtnFunc();  // the popup's own buttons do nothing any more
    hideTransparentShade(this);
    leave("out", [hidden = std::move(hidden)] {
        // The tap that has closed the popup has also paused all buttons for half a second. This ends the pause.
        ButtonWick::initBtn();
        if (hidden) hidden();
    });
    showOnlyFrontShade(parent());  // if there is another popup behind, it gets its dark layer back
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

// A child of the opener, which leaves the scene with it, and then removes the popups that the opener has opened.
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

// Scenes and lists override addChild(), and would add the remover to an inner node, which may leave earlier.
void addRemover(Node* opener) {
    const bool hasRemover = opener->Node::lookUpChild(PopupRemover::nodeName) != nullptr;
    if (!hasRemover) opener->Node::attach(make<PopupRemover>(opener), 0, PopupRemover::nodeName);
}

// A closing node ignores touches.
bool isLeavingScreen(const Node* node) {
    for (; node; node = node->parent())
        if (node->isIgnoringTouches()) return true;
    return false;
}

bool isOpenAlready(const Node* opener, const BasePopup& popup) {
    return std::ranges::any_of(openPopups, [&](const OpenPopup& open) {
        return open.opener == opener && !open.popup->isClosing() && open.showsSameAs(popup);
    });
}

}  // namespace

void openPopup(Node* opener, BasePopup* popup, int z) {
    Scene* scene = opener->scene();
    if (!scene || isLeavingScreen(opener)) {
        logWarning("%s does not open: who opens it is leaving", popup->getCsbName().c_str());
        return;
    }
    std::erase_if(openPopups, [](const OpenPopup& open) { return open.isRemoved(); });
    if (isOpenAlready(opener, *popup)) {
        logWarning("%s does not open: it is open already", popup->getCsbName().c_str());
        return;
    }
    addRemover(opener);  // removes the popup when the opener leaves the screen
    openPopups.push_back({opener, popup, popup->lifeToken()});
    scene->addChild(popup, z);
    popup->show();
}
