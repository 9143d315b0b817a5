#pragma once
#include "Csb/ARScene/CSARListItem.h"

// The six places of the AR camera's next photo. A tap on a place chooses its character, and its small button empties
// it. After back, decide or a tap on a place, all taps are ignored until showPlaces() is called again.
class CSARScene : public BaseCsb {
public:
    CSARScene() : BaseCsb("AR_scene_01.csb") {}
    bool init() override;
    void showPlaces();  // also closes the gaps between the characters

    std::function<void()> onTapBack, onTapDecide;
    std::function<void(int place)> onTapSelect;

private:
    void initListView();
    void cancel(int place);
    void updateDecideButton();
    bool endChoice() { return std::exchange(_isEnabled, false); }

    std::vector<CSARListItem*> _items;
    bool _isEnabled = true;
};
