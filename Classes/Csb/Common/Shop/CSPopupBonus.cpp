#include "Csb/Common/Shop/CSPopupBonus.h"
#include "Csb/Common/Shop/CSBonusItem.h"
#include "Module/UI/GrowingWindow.h"
#include "engine/base/Frame.h"
#include "engine/scene/Touch.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

bool CSPopupBonus::init() {
    BasePopup::init();
    const bool hasOwnText = !_text.empty();
    if (hasOwnText) need<Text>(getCsb(), "Goal_popup_BG/Text_02")->setText(_text);
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    for (const BonusItemDTO& item : _items) list->append(make<CSBonusItem>(item));
    fitWindowToList(list);
    return true;
}

static constexpr const char* openTimer = "let_prize_be_seen";

// Waits for a second or a tap, so that the player first sees the prize or the victory behind the popup.
void CSPopupBonus::show(std::function<void()> shown) {
    constexpr float secondsToWait = 1;
    getCsb()->setVisible(false);
    scheduleOnce(this, openTimer, secondsToWait, [this, shown] { openWithoutWaiting(shown); });
    // The first touch ends the wait, and must not press a button behind the popup as well.
    auto listener = std::make_unique<TouchListener>();
    listener->swallows = true;
    listener->began = [this, shown](Touch&) {
        openWithoutWaiting(shown);
        return true;
    };
    setTouchListener(std::move(listener));
}

void CSPopupBonus::openWithoutWaiting(std::function<void()> onShown) {
    unschedule(this, openTimer);
    setTouchListener(nullptr);
    getCsb()->setVisible(true);
    BasePopup::show(std::move(onShown));
}

void CSPopupBonus::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClose); });
}

// For a few rewards, the window gets lower. Many rewards stand in a list that scrolls.
void CSPopupBonus::fitWindowToList(ListView* list) {
    constexpr float maxVisibleRows = 3.4f;  // a part of the fourth row shows that there are more
    const auto [width, heightBefore] = list->size();
    list->setSize({width, 0});  // else innerSize() would be at least as high as the list is now
    const float heightOfAllRows = list->innerSize().height;
    const auto rowCount = static_cast<float>(std::max(1, list->count()));
    const float shareOfVisibleRows = std::min(1.f, maxVisibleRows / rowCount);
    const float height = heightOfAllRows * shareOfVisibleRows;
    list->setSize({width, height});
    Node* window = need(getCsb(), "Goal_popup_BG");
    changeWindowHeight(window, height - heightBefore, /*bottomNodes=*/{"ListView", "where", "btn_close"});
}
