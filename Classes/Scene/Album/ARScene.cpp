#include "Csb/ARScene/CSARScene.h"
#include "Element/AR/ARCamera.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Album/ARService.h"
#include "Service/News/NotiService.h"
#include "Sounds.h"

using namespace engine;

// Shows the characters that were chosen for an AR photo, and opens the device's camera with them.
class ARScene : public SceneWick {
protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSARScene>();
        screen->onTapBack = [this] {
            game()->getARSvc()->initSelectInfoList();
            moveToBackScene();
        };
        screen->onTapSelect = [this](int place) {
            moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::ARSelect, TransitionPW::Type::White, place));
        };
        screen->onTapDecide = [this, screen] {
            ARCamera::launchARCamera(this, [screen] { screen->showChosenCharas(); });
        };
        addChild(screen);
        game()->getNotiSvc()->updateArStatus(true);
    }
};

static const SceneManager::Builder arPlaces(SceneType::AR, {}, [](const SceneStackInfo&) { return make<ARScene>(); });
