#pragma once
#include "Csb/MapDetailedScene/CSMapDetailedScene.h"

class CSDungeonMapDetailedScene : public CSMapDetailedScene {
public:
    explicit CSDungeonMapDetailedScene(int eventId) : _eventId(eventId) {}

protected:
    void initMap() override;

private:
    int _eventId;
};
