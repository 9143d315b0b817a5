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
    const bool isFull = sugoroku()->isMaxDiceCount();
    std::int64_t minutesLeft = 0;
    if (!isFull) {
        const std::int64_t secondsLeft = player().dice_count_fully_recovered_at - PWUtils::TimeUtil::getNow();
        minutesLeft = std::max<std::int64_t>(secondsLeft, 0) / 60 + 1;
    }
    need<Text>(getCsb(), "btn_Dise_01/Text_01")->setText(std::to_string(minutesLeft / 60));
    need<Text>(getCsb(), "btn_Dise_01/Text_02")->setText(PWUtils::StringUtil::padded(minutesLeft % 60, 2));

    // The first animation sets the label, the second one the picture.
    constexpr const char *coloured = "dice_01", *grey = "dice_02";
    playAnimation(isFull ? "full" : "filling");
    playAnimation(sugoroku()->canThrowDice() ? coloured : grey);
}
