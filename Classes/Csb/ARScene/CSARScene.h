#pragma once
#include "Csb/ARScene/CSARListItem.h"

// The six places for characters in the AR camera's next photo. A tap on a place leads to the choice of its character; a
// small button empties the place.
class CSARScene : public BaseCsb {
public:
    CSARScene() : BaseCsb("AR_scene_01.csb") {}
    bool init() override;
    void showPlaces();  // call when the player comes back: shows the chosen characters, without gaps between them

    std::function<void()> onTapBack, onTapDecide;
    std::function<void(int place)> onTapSelect;  // called for a tap on one of the six places

private:
    void initListView();                                   // adds the six places
    void removeChara(int place);                           // empties this place
    void onTapPlace(int place);                            // leads to the choice of a character for this place
    void updateDecideButton();                             // locks the button while all places are empty
    void leaveOnce(const std::function<void()>& onLeave);  // calls `onLeave`, but ignores a second tap

    std::vector<CSARListItem*> _cards;
    bool _acceptsTaps = true;  // false after a tap that leaves this view, until showPlaces() is called
};
