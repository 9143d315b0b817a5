#pragma once
#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"

// Shows the extra login bonuses that were just granted, one after the other on a card, on top of any screen. A tap ends
// the card's animation, and the next tap shows the next bonus. After the last bonus, a button leads on.
class CSExtraLoginBonusScene : public BaseCsb {
public:
    explicit CSExtraLoginBonusScene(std::vector<ExtraLoginBonusDTO> bonuses)
        : BaseCsb("login_Limited_scene.csb"), _bonuses(std::move(bonuses)) {}
    bool init() override;
    void show();
    std::function<void()> onFinish;  // if empty, the view removes itself

private:
    bool isOver() const { return !_isAppearing && _next == _bonuses.size(); }
    void initItem();
    void showItem();
    void onAppeared();
    void skipAnimation();
    void onTapScreen();
    void onTapSkip();
    void finish();

    std::vector<ExtraLoginBonusDTO> _bonuses;
    std::size_t _next = 0;  // the index of the bonus that the card shows next
    CSLoginBonusLimitedItem* _card = nullptr;
    bool _isAppearing = false;  // the card's animation is playing
};
