// DungeonSugorokuScene: a debug strip that triggers a floor's effects without walking to their squares.
#include "Csb/Common/Game/DebugStrip.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Dungeon/DungeonSugorokuScene.h"
#include "Service/Dungeon/DungeonService.h"
#include "engine/base/Events.h"

using namespace engine;

// For developers: buttons that lead to the boss, to the previous floor and to a bonus area.
DebugStrip* DungeonSugorokuScene::addDebugBtn() {
    constexpr float upperRow = 100, lowerRow = 30;
    auto* dungeon = game()->getDungeonSvc();
    DebugStrip* strip = EventSugorokuScene::addDebugBtn();
    const bool hasLargeBoss = dungeon->getCurrMapInfo(eventId()).hasLargeBoss();
    strip->addEntry(hasLargeBoss ? "即大ボスマス" : "即中ボスマス", DebugStrip::Left, upperRow, [this, dungeon] {
        dungeon->resetCurrSteps(eventId());  // showBossCutin() does the same when the party reaches the boss
        dispatchEvent(GameEvent::moveToDiceBattleScene);
    });
    // As if the party had reached the start square, and the player had chosen to return to the previous floor.
    strip->addEntry("即スタートマス", DebugStrip::Right, upperRow, [this] { moveToBackFloor(); });
    strip->addEntry("即ボーナスエリア", DebugStrip::Left, lowerRow, [this, dungeon] {
        if (dungeon->selectBonusMapInfo(eventId())) reloadMap();  // false: the dungeon has no bonus area
    });
    return strip;
}
