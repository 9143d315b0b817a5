#pragma once
#include "Csb/Common/FigureCard.h"
#include "Service/ARService.h"

// The six places of the AR camera's next photo. A tap on one chooses who stands there, its small button empties it.
class CSARScene : public BaseCsb {
public:
    CSARScene() : BaseCsb("AR_scene_01.csb") {}
    bool init() override;
    void showPlaces();

    std::function<void()> onTapBack, onTapDecide;
    std::function<void(int place)> onTapSelect;

private:
    void cancel(int place);

    std::vector<FigureCard*> _cards;
};
