#pragma once
#include "Csb/EventSugorokuScene/CSEventMapScene.h"
#include "Service/Dungeon/DungeonService.h"

// What is in front of a dungeon's board. Besides the parts for all events, it shows the floor's name, the party's level
// and, after a lost battle, how far the boss has recovered.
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
