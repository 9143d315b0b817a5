#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

// The popup that asks for the quiz's difficulty, and tells how many tickets each would bring. It closes with the
// answer.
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
