#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/Story/QuizeService.h"

// Shows how many tickets a right answer brings at each difficulty.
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
