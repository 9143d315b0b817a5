// A strip for developers, which leads to what a dungeon's floor has without walking there.
#include "Scene/DungeonSugorokuScene.h"
#include "Service/DebugService.h"
#include "Service/DungeonService.h"
#include "Service/SugorokuService.h"
#include "engine/base/Events.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/View.h"
#include "engine/ui/Text.h"

using namespace engine;

static void addEntry(Node* strip, const std::string& title, Vec2 place, std::function<void()> tapped) {
    auto* entry = make<Text>(title, 32.f);
    entry->setPosition(place);
    entry->onTouch([tapped = std::move(tapped)](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) tapped();
    });
    strip->addChild(entry);
}

void DungeonSugorokuScene::addDebugBtn() {
    constexpr Color shade{0, 0, 0, 136};
    constexpr float height = 130;
    auto* dungeon = GameManager::getInstance()->getDungeonSvc();
    const float width = viewSize().width, left = width / 4, right = width * 3 / 4;
    auto* strip = make<ColorLayer>(shade, Size{width, height});
    addChild(strip, Effects);
    addEntry(strip, "開閉", {width - 60, height + 30}, [strip] { strip->setY(strip->position().y < 0 ? 0 : -height); });
    bool isLarge = dungeon->getCurrMapInfo(eventId()).map_type == "L";
    addEntry(strip, isLarge ? "即大ボスマス" : "即中ボスマス", {left, 100}, [this, dungeon] {
        dungeon->resetCurrSteps(eventId());
        dispatchEvent("MOVE_TO_DICE_BATTLE_SCENE");
    });
    addEntry(strip, "即スタートマス", {right, 100}, [this] { moveToBackFloor(); });
    addEntry(strip, "即ボーナスエリア", {left, 30}, [this, dungeon] {
        if (dungeon->selectBonusMapInfo(eventId())) reloadMap();
    });
    const int steps = DebugService::getSugorokuDebugSteps();
    addEntry(strip, std::to_string(steps) + "マス動かす", {right, 30}, [this, steps] {
        GameManager::getInstance()->getSugorokuSvc()->saveStepCount(steps);
        startMoveCaravan(steps);
    });
}
