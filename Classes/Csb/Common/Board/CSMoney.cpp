#include "Csb/Common/Board/CSMoney.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSMoney::init() {
    BaseCsb::init();
    _shown = player().yen;
    updateYen();
    return true;
}

void CSMoney::updateYen() {
    std::int64_t yen = player().yen;
    for (const char* text : {"Text_01", "Text_02"})
        need<Text>(getCsb(), text)->setText(PWUtils::StringUtil::commaFormat(yen));
    if (yen > std::exchange(_shown, yen)) playAnimation("get");
}
