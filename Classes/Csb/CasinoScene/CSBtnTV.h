#pragma once
#include "Module/UI/BaseCsb.h"

// Offers tickets for watching a video, or shows how many minutes remain until the next one. Hidden until show().
class CSBtnTV : public BaseCsb {
public:
    explicit CSBtnTV(engine::Node* layoutNode) : BaseCsb("btn_TV.csb", layoutNode) {}
    bool init() override;
    void show();
    void hide();

private:
    void updateTimeLeft();
    void showMinutes();
};
