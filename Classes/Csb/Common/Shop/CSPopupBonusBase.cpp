#include "Csb/Common/Shop/CSPopupBonusBase.h"
#include <algorithm>

using namespace engine;

void CSPopupBonusBase::fitToList() {
    constexpr float mostRows = 3.4f;  // a part of the next row tells that there is more
    ListView* list = getList();
    auto [width, before] = list->size();
    list->setSize({width, 0});  // then its content is only as high as the rows
    float allRows = list->innerSize().height;
    float height = allRows * std::min(1.f, mostRows / static_cast<float>(std::max(1, list->count())));
    list->setSize({width, height});
    float more = height - before;
    Node *window = need(getCsb(), "Goal_popup_BG"), *text = need(window, "Text_02");
    window->setSize({window->size().width, window->size().height + more});
    text->setY(text->position().y + more);
}

void CSPopupBonusBase::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(onClose); });
}
