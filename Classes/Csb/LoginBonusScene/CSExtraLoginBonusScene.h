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
    void show();                     // opens the view, and then shows the first bonus
    std::function<void()> onFinish;  // called when the view should close; without it, the view removes itself

private:
    // Returns whether the last bonus is on the card.
    bool isLastBonusShown() const { return _nextBonus == _bonuses.size(); }
    // Returns whether the last bonus has appeared. From then on, only the button that closes the view works.
    bool isEverythingShown() const { return isLastBonusShown() && !_isAppearing; }
    void onOpened();        // shows the first bonus
    void initItem();        // puts the next bonus on the card, if there is one
    void showItem();        // shows the next bonus with an animation
    void onItemAppeared();  // after the last bonus, shows the button that closes this view
    void skipAnimation();   // ends the card's animation at once
    void onTapScreen();     // ends the card's animation or, when it is over, shows the next bonus
    void onTapSkip();       // shows the next bonus at once, and leaves out all later ones
    void finish();          // calls onFinish, or removes this view if onFinish is empty

    std::vector<ExtraLoginBonusDTO> _bonuses;
    std::size_t _nextBonus = 0;  // the index of the bonus that the card shows next
    CSLoginBonusLimitedItem* _card = nullptr;
    bool _isAppearing = false;  // true while a bonus appears on the card
};
