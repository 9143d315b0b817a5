#pragma once
#include "Csb/QuizeScene/BasePopupAnswer.h"

// For a quiz whose choices are pictures.
class CSPopupQuizePic : public BasePopupAnswer {
public:
    explicit CSPopupQuizePic(QuizeService* quiz);

protected:
    void showChoice(int index, engine::Node* place, const std::string& choice) override;
};
