#pragma once
#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"

// Shows the extra login bonuses that were just granted, one card after the other, on top of any screen. A tap brings
// the next card or hurries the current one; the last card has a button to go on.
class CSExtraLoginBonusScene : public BaseCsb {
public:
    explicit CSExtraLoginBonusScene(std::vector<ExtraLoginBonusDTO> bonuses)
        : BaseCsb("login_Limited_scene.csb"), _bonuses(std::move(bonuses)) {}
    bool init() override;
    void show();
    std::function<void()> onFinish;  // if empty, the view removes itself

private:
    bool isOver() const { return !_isArriving && _next == _bonuses.size(); }
    void initItem();
    void showItem();
    void arrived();
    void arriveAtOnce();
    void onTapScreen();
    void onTapSkip();
    void finish();

    std::vector<ExtraLoginBonusDTO> _bonuses;
    std::size_t _next = 0;
    CSLoginBonusLimitedItem* _card = nullptr;
    bool _isArriving = false;
};
