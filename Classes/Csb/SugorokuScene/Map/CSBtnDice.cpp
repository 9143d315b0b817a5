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

static std::int64_t minutesUntilDiceAreFull() {
    if (sugoroku()->isMaxDiceCount()) return 0;
    const std::int64_t secondsLeft = player().dice_count_fully_recovered_at - PWUtils::TimeUtil::getNow();
    return std::max<std::int64_t>(secondsLeft, 0) / 60 + 1;  // "+ 1" counts the minute that has begun
}

// The player's used dice come back with time. The button shows in how many hours and minutes all of them will be back.
void CSBtnDice::updateUI() {
    const std::int64_t minutesLeft = minutesUntilDiceAreFull();
    auto* hours = need<Text>(getCsb(), "btn_Dise_01/Text_01");
    auto* minutes = need<Text>(getCsb(), "btn_Dise_01/Text_02");
    hours->setText(std::to_string(minutesLeft / 60));
    minutes->setText(PWUtils::StringUtil::padded(minutesLeft % 60, /*digits=*/2));

    constexpr const char *coloured = "dice_01", *grey = "dice_02";
    const bool hasDice = sugoroku()->canThrowDice();
    // These animations have a single frame. The first one chooses the label, and the second one the button's picture.
    playAnimation(sugoroku()->isMaxDiceCount() ? "full" : "filling");
    playAnimation(hasDice ? coloured : grey);
}
