#pragma once
#include "Csb/QuizeScene/BasePopupAnswer.h"

// The answer popup of a quiz whose choices are pictures. Each picture is scaled to fit its frame.
class CSPopupQuizePic : public BasePopupAnswer {
public:
    explicit CSPopupQuizePic(QuizeService* quiz);

protected:
    void showChoice(int index, engine::Node* place, const std::string& choice) override;
};
