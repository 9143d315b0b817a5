#pragma once
#include "Csb/EventSugorokuScene/CSEventMapScene.h"
#include "Service/Dungeon/DungeonService.h"

// Everything in front of a dungeon's board, such as the floor's name and the party's level.
class CSDungeonMapScene : public CSEventMapScene {
public:
    explicit CSDungeonMapScene(int eventId) : CSEventMapScene(eventId, "dungeon_map_scene.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateLevelAndExpBar();

protected:
    void initHeaderUI(engine::Node* header) override;
    void onUpdateValue() override;

private:
    void updateBossRecoverInfo();

    DungeonBossRecoverDTO _recovery;
};
