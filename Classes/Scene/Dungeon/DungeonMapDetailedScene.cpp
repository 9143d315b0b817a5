#include "Csb/DungeonSugorokuScene/CSDungeonMapDetailedScene.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Event/EventService.h"

using namespace engine;

// The map of a dungeon's floor, which the player opens from the board.
class DungeonMapDetailedScene : public SceneWick {
public:
    explicit DungeonMapDetailedScene(int eventId) : _eventId(eventId) {}

protected:
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSDungeonMapDetailedScene>(_eventId);
        screen->onTapReturn = [this] {
            moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::DungeonSugoroku, TransitionPW::Type::Cut));
        };
        addChild(screen);
    }

private:
    int _eventId;
};

static Scene* buildMap(const SceneStackInfo& entry) {
    const int eventId = entry.get(0);
    if (events()->isLatestEventMapOpen()) return make<DungeonMapDetailedScene>(eventId);
    return scenes()->getScene(SceneStackInfo(SceneType::Sugoroku));
}

static const SceneManager::Builder map(SceneType::DungeonMapDetailed, {.parameters = 1, .isLarge = true}, buildMap);
