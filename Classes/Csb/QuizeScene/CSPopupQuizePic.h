#pragma once
#include "Csb/QuizeScene/BasePopupAnswer.h"

class CSPopupQuizePic : public BasePopupAnswer {
public:
    explicit CSPopupQuizePic(QuizeService* quiz);

protected:
    void showChoice(int index, engine::Node* place, const std::string& choice) override;
};
