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
    if (!_text.empty()) need<Text>(getCsb(), "Goal_popup_BG/Text_02")->setText(_text);
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    for (const BonusItemDTO& item : _items) list->append(make<CSBonusItem>(item));
    fitWindowToList(list);
    return true;
}

// Opens the popup after a second or at the first tap, so that the prize or the victory is seen before.
void CSPopupBonus::show(std::function<void()> shown) {
    constexpr float secondsToWait = 1;
    constexpr const char* timer = "let_prize_be_seen";
    auto open = [this, shown = std::move(shown)] {
        unschedule(this, timer);
        setTouchListener(nullptr);
        getCsb()->setVisible(true);
        BasePopup::show(shown);
    };
    getCsb()->setVisible(false);
    scheduleOnce(this, timer, secondsToWait, open);
    auto listener = std::make_unique<TouchListener>();
    listener->swallows = true;  // the tap must not also press a button below
    listener->began = [open](Touch&) {
        open();
        return true;
    };
    setTouchListener(std::move(listener));
}

void CSPopupBonus::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClose); });
}

// Makes the list as high as its rows, and the window with it. A list of more than three rows scrolls instead.
void CSPopupBonus::fitWindowToList(ListView* list) {
    constexpr float maxVisibleRows = 3.4f;  // a part of the fourth row shows that there are more
    const auto [width, heightBefore] = list->size();
    list->setSize({width, 0});  // innerSize() is never less than size(), so only now it is the height of the rows
    const float heightOfAllRows = list->innerSize().height;
    const auto rowCount = static_cast<float>(std::max(1, list->count()));
    const float visiblePart = std::min(1.f, maxVisibleRows / rowCount);  // 1: all rows
    const float height = heightOfAllRows * visiblePart;
    list->setSize({width, height});
    growWindow(need(getCsb(), "Goal_popup_BG"), height - heightBefore, {"ListView", "where", "btn_close"});
}
