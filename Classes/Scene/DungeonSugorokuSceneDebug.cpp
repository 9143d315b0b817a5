// A strip for developers, which leads to what a dungeon's floor has without walking there.
#include "Csb/Common/DebugStrip.h"
#include "GameManager.h"
#include "Scene/DungeonSugorokuScene.h"
#include "Service/DebugService.h"
#include "Service/DungeonService.h"
#include "Service/SugorokuService.h"
#include "engine/base/Events.h"

using namespace engine;

void DungeonSugorokuScene::addDebugBtn() {
    constexpr float height = 130, upper = 100, lower = 30;
    auto* dungeon = GameManager::getInstance()->getDungeonSvc();
    auto* strip = make<DebugStrip>(height);
    addChild(strip, Popups + 1);
    bool isLarge = dungeon->getCurrMapInfo(eventId()).map_type == "L";
    strip->addEntry(isLarge ? "即大ボスマス" : "即中ボスマス", DebugStrip::Left, upper, [this, dungeon] {
        dungeon->resetCurrSteps(eventId());
        dispatchEvent("MOVE_TO_DICE_BATTLE_SCENE");
    });
    strip->addEntry("即スタートマス", DebugStrip::Right, upper, [this] { moveToBackFloor(); });
    strip->addEntry("即ボーナスエリア", DebugStrip::Left, lower, [this, dungeon] {
        if (dungeon->selectBonusMapInfo(eventId())) reloadMap();
    });
    const int steps = DebugService::getSugorokuDebugSteps();
    strip->addEntry(std::to_string(steps) + "マス動かす", DebugStrip::Right, lower, [this, steps] {
        GameManager::getInstance()->getSugorokuSvc()->saveStepCount(steps);
        startMoveCaravan(steps);
    });
}
