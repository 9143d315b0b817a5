// DungeonSugorokuScene: a debug strip that triggers a floor's effects without walking to their squares.
#include "Csb/Common/Game/DebugStrip.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Dungeon/DungeonSugorokuScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Game/DebugService.h"
#include "engine/base/Events.h"

using namespace engine;

void DungeonSugorokuScene::addDebugBtn() {
    constexpr float height = 130, upper = 100, lower = 30;
    auto* dungeon = game()->getDungeonSvc();
    auto* strip = make<DebugStrip>(height);
    addChild(strip, Popups + 1);
    bool isLarge = dungeon->getCurrMapInfo(eventId()).map_type == "L";
    strip->addEntry(isLarge ? "即大ボスマス" : "即中ボスマス", DebugStrip::Left, upper, [this, dungeon] {
        dungeon->resetCurrSteps(eventId());
        dispatchEvent(GameEvent::moveToDiceBattleScene);
    });
    strip->addEntry("即スタートマス", DebugStrip::Right, upper, [this] { moveToBackFloor(); });
    strip->addEntry("即ボーナスエリア", DebugStrip::Left, lower, [this, dungeon] {
        if (dungeon->selectBonusMapInfo(eventId())) reloadMap();
    });
    const int steps = DebugService::getSugorokuDebugSteps();
    strip->addEntry(std::to_string(steps) + "マス動かす", DebugStrip::Right, lower, [this, steps] {
        sugoroku()->saveStepCount(steps);
        startMoveCaravan(steps);
    });
}
