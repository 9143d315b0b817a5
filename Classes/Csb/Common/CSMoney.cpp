#include "Csb/Common/CSMoney.h"
#include "GameManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSMoney::init() {
    BaseCsb::init();
    _shown = GameManager::getInstance()->_playerEntity.yen;
    updateYen();
    return true;
}

void CSMoney::updateYen() {
    std::int64_t yen = GameManager::getInstance()->_playerEntity.yen;
    for (const char* text : {"Text_01", "Text_02"})
        need<Text>(getCsb(), text)->setText(PWUtils::StringUtil::commaFormat(yen));
    if (yen > std::exchange(_shown, yen)) playAnimation("get");
}
