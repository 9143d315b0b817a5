#pragma once
#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"

// Shows the extra login bonuses that the player has just received, one after the other on the same card. The view
// covers the screen that is open. A tap ends the card's animation, and another tap shows the next bonus. After the last
// bonus, a button closes the view.
class CSExtraLoginBonusScene : public BaseCsb {
public:
    explicit CSExtraLoginBonusScene(std::vector<ExtraLoginBonusDTO> bonuses)
        : BaseCsb("login_Limited_scene.csb"), _bonuses(std::move(bonuses)) {}
    bool init() override;
    void show();
    std::function<void()> onFinish;  // without it, the view removes itself at the end

private:
    bool isLastBonusShown() const { return _nextBonus == _bonuses.size(); }
    // When everything is shown, only the button that closes the view works.
    bool isEverythingShown() const { return isLastBonusShown() && !_isAppearing; }
    void onOpened();
    void initItem();  // puts the next bonus on the card, if there is one
    void showItem();
    void onItemAppeared();
    void skipAnimation();
    void onTapScreen();
    void onTapSkip();
    void finish();

    std::vector<ExtraLoginBonusDTO> _bonuses;
    std::size_t _nextBonus = 0;
    CSLoginBonusLimitedItem* _card = nullptr;
    bool _isAppearing = false;
};
