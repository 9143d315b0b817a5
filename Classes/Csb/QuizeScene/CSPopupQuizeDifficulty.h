#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

// The popup in which the player chooses the difficulty of a quiz. The popup shows how many tickets a right answer gives
// at each difficulty.
class CSPopupQuizeDifficulty : public BasePopup {
public:
    explicit CSPopupQuizeDifficulty(QuizeService* quiz) : BasePopup("popup_Quize_difficulty.csb"), _quiz(quiz) {}
    bool init() override;
    std::function<void(QuizeDifficulty)> onHide;

protected:
    void addBtnEvent() override;

private:
    engine::RefPtr<QuizeService> _quiz;
};
