#pragma once
#include "Csb/ARScene/CSARListItem.h"

// The six places for characters in the AR camera's next photo. A tap on a place leads to the choice of its character; a
// small button empties the place.
class CSARScene : public BaseCsb {
public:
    CSARScene() : BaseCsb("AR_scene_01.csb") {}
    bool init() override;
    // Call this when the player comes back to this view. Shows the chosen characters, without gaps between them.
    void showPlaces();

    std::function<void()> onTapBack, onTapDecide;
    std::function<void(int place)> onTapSelect;

private:
    void initListView();
    void cancel(int place);
    void updateDecideButton();
    void leaveOnce(const std::function<void()>& onLeave);

    std::vector<CSARListItem*> _items;
    bool _isEnabled = true;  // false from the tap that leaves this view until showPlaces()
};
