#include "Csb/SugorokuScene/Map/CSBtnDice.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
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
    long minutes = 0;
    if (!rules->isMaxDiceCount()) {
        long full = player().dice_count_fully_recovered_at;
        minutes = std::max<long>(full - PWUtils::TimeUtil::getNow(), 0) / 60 + 1;
    }
    need<Text>(getCsb(), "btn_Dise_01/Text_01")->setText(std::to_string(minutes / 60));
    need<Text>(getCsb(), "btn_Dise_01/Text_02")->setText((minutes % 60 < 10 ? "0" : "") + std::to_string(minutes % 60));
    playAnimation(rules->isMaxDiceCount() ? "full" : "filling");
    playAnimation(rules->canThrowDice() ? "dice_01" : "dice_02");
}
