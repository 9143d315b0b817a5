#pragma once
#include "Csb/ARScene/CSARListItem.h"

// The six places for characters in the AR camera's next photo.
class CSARScene : public BaseCsb {
public:
    CSARScene() : BaseCsb("AR_scene_01.csb") {}
    bool init() override;
    void showChosenCharas();  // closes the gaps that removed characters have left

    std::function<void()> onTapBack, onTapDecide;
    std::function<void(int place)> onTapSelect;

private:
    void initListView();
    void removeChara(int place);
    void onTapPlace(int place);
    void updateConfirmButton();
    void leaveOnce(const std::function<void()>& onLeave);

    std::vector<CSARListItem*> _cards;
    bool _acceptsTaps = true;  // false while the player leaves this view
};
