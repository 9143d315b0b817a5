#pragma once
#include "Csb/QuizeScene/BasePopupAnswer.h"

class CSPopupQuizeText : public BasePopupAnswer {
public:
    explicit CSPopupQuizeText(QuizeService* quiz);

protected:
    void showChoice(int index, engine::Node* place, const std::string& choice) override;
};
