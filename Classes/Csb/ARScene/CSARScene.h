#pragma once
#include "Csb/ARScene/CSARListItem.h"

// The six places of the AR camera's next photo. A tap on one chooses who stands there, its small button empties it.
// Back, decide and a tap on a place each end the choice: nothing answers until the places are shown anew.
class CSARScene : public BaseCsb {
public:
    CSARScene() : BaseCsb("AR_scene_01.csb") {}
    bool init() override;
    void showPlaces();  // without gaps

    std::function<void()> onTapBack, onTapDecide;
    std::function<void(int place)> onTapSelect;

private:
    enum Key { Back, Decide };

    void initListView();
    void cancel(int place);
    void updateDecideButton();
    bool endChoice() { return std::exchange(_isEnabled, false); }

    std::vector<CSARListItem*> _items;
    bool _isEnabled = true;
};
