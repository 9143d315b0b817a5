#pragma once
#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"

// The extra login bonuses that the player has just received, one after the other, over the open screen. A tap ends the
// animation, and another tap shows the next bonus.
class CSExtraLoginBonusScene : public BaseCsb {
public:
    explicit CSExtraLoginBonusScene(std::vector<ExtraLoginBonusDTO> bonuses)
        : BaseCsb("login_Limited_scene.csb"), _bonuses(std::move(bonuses)) {}
    bool init() override;
    void show();
    std::function<void()> onFinish;  // without it, the view removes itself at the end

private:
    bool isLastBonusShown() const { return _nextBonus == _bonuses.size(); }
    // Once everything is shown, only the button that closes the view works.
    bool isEverythingShown() const { return isLastBonusShown() && !_isAppearing; }
    void onOpened();
    void initItem();  // the next bonus, if there is one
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
