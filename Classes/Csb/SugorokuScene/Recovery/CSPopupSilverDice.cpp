#include "Csb/SugorokuScene/Recovery/CSPopupSilverDice.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

// The player chooses how many silver dice to use. Each of them brings back some ordinary dice.
bool CSPopupSilverDice::init() {
    BasePopup::init();
    _maxCount = sugoroku()->getUsableSilverDiceCount();  // no more than the player has, or needs
    const int owned = sugoroku()->getDice().silver_dice_count;
    auto* ownedCount = need<Text>(getCsb(), "Goal_popup_BG/line_1/Text_01");
    ownedCount->setText("×" + std::to_string(owned));
    need<Text>(getCsb(), "Goal_popup_BG/comment")->setText(game()->getSugorokuParam().silver_recovery_comment);
    return true;
}

void CSPopupSilverDice::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    constexpr float noPause = 0;  // without a pause, all quick taps count
    addButton("//btn_minus", [this] { setCount(_count - 1); })->setReleaseInterval(noPause);
    addButton("//btn_plus", [this] { setCount(_count + 1); })->setReleaseInterval(noPause);
    addButton("//btn_BG", [this] {  // the button "use"
        const bool areUsed = sugoroku()->useSilverDice(_count);
        if (areUsed) notify(onUsed);
        hide();
    });
    setCount(/*count=*/0);  // also locks the buttons that do nothing at 0
}

void CSPopupSilverDice::setCount(int count) {
    _count = std::clamp(count, 0, _maxCount);
    need<Text>(getCsb(), "Goal_popup_BG/Text_02")->setText(std::to_string(_count));
    getButtonWick("//btn_minus")->setUnlocked(_count > 0);
    getButtonWick("//btn_plus")->setUnlocked(_count < _maxCount);
    getButtonWick("//btn_BG")->setUnlocked(_count > 0);
}
