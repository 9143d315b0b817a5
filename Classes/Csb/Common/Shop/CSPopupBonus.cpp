#include "Csb/Common/Shop/CSPopupBonus.h"
#include "Csb/Common/Shop/CSBonusItem.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupBonus::init() {
    CSPopupBonusBase::init();
    if (!_text.empty()) need<Text>(getCsb(), "Goal_popup_BG/Text_02")->setText(_text);
    for (const BonusItemDTO& item : _items) getList()->append(make<CSBonusItem>(item));
    fitToList();
    return true;
}
