#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

// The popup that asks for the quiz's difficulty. It closes with the answer.
class CSPopupQuizeDifficulty : public BasePopup {
public:
    CSPopupQuizeDifficulty() : BasePopup("popup_Quize_difficulty.csb") {}
    std::function<void(QuizeDifficulty)> onHide;

protected:
    void addBtnEvent() override;
};
