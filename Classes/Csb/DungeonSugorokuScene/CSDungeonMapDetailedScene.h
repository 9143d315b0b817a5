#pragma once
#include "Csb/MapDetailedScene/CSMapDetailedScene.h"

// Shows the floor of a dungeon as a whole.
class CSDungeonMapDetailedScene : public CSMapDetailedScene {
public:
    explicit CSDungeonMapDetailedScene(int eventId) : _eventId(eventId) {}

protected:
    void initMap() override;

private:
    int _eventId;
};
