// DungeonSugorokuScene: a debug strip that triggers a floor's effects without walking to their squares.
#include "Csb/Common/Game/DebugStrip.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Dungeon/DungeonSugorokuScene.h"
#include "Service/Dungeon/DungeonService.h"
#include "engine/base/Events.h"

using namespace engine;

DebugStrip* DungeonSugorokuScene::addDebugBtn() {
    constexpr float upper = 100, lower = 30;
    auto* dungeon = game()->getDungeonSvc();
    DebugStrip* strip = EventSugorokuScene::addDebugBtn();
    strip->addEntry(dungeon->getCurrMapInfo(eventId()).hasLargeBoss() ? "即大ボスマス" : "即中ボスマス",
                    DebugStrip::Left, upper, [this, dungeon] {
                        dungeon->resetCurrSteps(eventId());
                        dispatchEvent(GameEvent::moveToDiceBattleScene);
                    });
    strip->addEntry("即スタートマス", DebugStrip::Right, upper, [this] { moveToBackFloor(); });
    strip->addEntry("即ボーナスエリア", DebugStrip::Left, lower, [this, dungeon] {
        if (dungeon->selectBonusMapInfo(eventId())) reloadMap();
    });
    return strip;
}
