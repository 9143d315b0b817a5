#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

// Asks how difficult the quiz shall be. It leaves with the answer.
class CSPopupQuizeDifficulty : public BasePopup {
public:
    CSPopupQuizeDifficulty() : BasePopup("popup_Quize_difficulty.csb") {}
    std::function<void(QuizeDifficulty)> onHide;

protected:
    void addBtnEvent() override;
};
