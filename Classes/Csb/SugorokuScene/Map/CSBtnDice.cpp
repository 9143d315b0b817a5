#include "Csb/SugorokuScene/Map/CSBtnDice.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSBtnDice::init() {
    BaseCsb::init();
    updateUI();
    return true;
}

void CSBtnDice::updateUI() {
    auto* rules = sugoroku();
    std::int64_t minutes = 0;
    if (!rules->isMaxDiceCount()) {
        std::int64_t full = player().dice_count_fully_recovered_at;
        minutes = std::max<std::int64_t>(full - PWUtils::TimeUtil::getNow(), 0) / 60 + 1;
    }
    need<Text>(getCsb(), "btn_Dise_01/Text_01")->setText(std::to_string(minutes / 60));
    need<Text>(getCsb(), "btn_Dise_01/Text_02")->setText(PWUtils::StringUtil::padded(minutes % 60, 2));
    playAnimation(rules->isMaxDiceCount() ? "full" : "filling");
    playAnimation(rules->canThrowDice() ? "dice_01" : "dice_02");
}
