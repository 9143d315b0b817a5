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
    fitTo(list);
    return true;
}

void CSPopupBonus::show(std::function<void()> shown) {
    constexpr float longest = 1;
    constexpr const char* timer = "let_prize_be_seen";
    auto open = [this, shown = std::move(shown)] {
        unschedule(this, timer);
        setTouchListener(nullptr);
        getCsb()->setVisible(true);
        BasePopup::show(shown);
    };
    getCsb()->setVisible(false);
    auto touches = std::make_unique<TouchListener>();
    touches->swallows = true;
    touches->began = [open](Touch&) {
        open();
        return true;
    };
    setTouchListener(std::move(touches));
    scheduleOnce(this, timer, longest, open);
}

void CSPopupBonus::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClose); });
}

void CSPopupBonus::fitTo(ListView* list) {
    constexpr float mostRows = 3.4f;  // a part of the next row tells that there is more
    auto [width, before] = list->size();
    list->setSize({width, 0});  // then its content is only as high as the rows
    float allRows = list->innerSize().height;
    float height = allRows * std::min(1.f, mostRows / static_cast<float>(std::max(1, list->count())));
    list->setSize({width, height});
    growWindow(need(getCsb(), "Goal_popup_BG"), height - before, {"ListView", "where", "btn_close"});
}
