#pragma once
#include "Csb/ARScene/CSARListItem.h"

// The six places for characters in the AR camera's next photo. A tap on a place leads to the choice of its character; a
// small button empties the place.
class CSARScene : public BaseCsb {
public:
    CSARScene() : BaseCsb("AR_scene_01.csb") {}
    bool init() override;
    void showChosenCharas();  // shows the chosen characters on the cards, without gaps between them

    std::function<void()> onTapBack, onTapDecide;
    std::function<void(int place)> onTapSelect;  // called for a tap on one of the six places

private:
    void initListView();                                   // adds the six cards for the characters in the photo
    void removeChara(int place);                           // removes the character from this place
    void onTapPlace(int place);                            // calls onTapSelect, so that the player chooses a character
    void updateConfirmButton();                            // locks the button while all places are empty
    void leaveOnce(const std::function<void()>& onLeave);  // calls `onLeave`, but ignores a second tap

    std::vector<CSARListItem*> _cards;
    bool _acceptsTaps = true;  // false after a tap that leaves this view, until showChosenCharas() is called
};
