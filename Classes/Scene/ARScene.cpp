// The AR camera: who stands in the photo, in which clothes, and then the device's camera view.
#include "Csb/ARScene/CSARScene.h"
#include "Csb/ARScene/CSARSelectScene.h"
#include "Element/AR/ARCamera.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/NotiService.h"
#include "SoundManager.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }

// ---- The six places ----

class ARScene : public SceneWick {
public:
    void onEnter() override {
        SceneWick::onEnter();
        SoundManager::getInstance()->playBackgroundMusic("ed1b94f140746916f6be6e3e78b9fe59b62facce.png");
    }

protected:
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
        screen->onTapDecide = [this] { ARCamera::launch(this, {}); };
        addChild(screen);
        game()->getNotiSvc()->updateArStatus(true);
    }
};

static const SceneManager::Builder places(SceneType::AR, 0, [](const SceneStackInfo&) { return make<ARScene>(); });

// ---- Who comes ----

class ARSelectScene : public SceneWick {
public:
    explicit ARSelectScene(int place) : _place(place) {}

protected:
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSARSelectScene>();
        screen->onTapBack = [this] { moveToBackScene(); };
        screen->onSelect = [this](const ARImageDTO& who) { showPopup(who); };
        addChild(screen);
        initMenu(1, 2);
    }

private:
    void showPopup(const ARImageDTO& who) {
        auto* popup = make<CSARSelectPopup>(who);
        popup->onNext = [this](const ARImageDTO& chosen) {
            take(chosen);
            if (!game()->getARSvc()->canAddSelectInfo()) moveToBackScene();
        };
        popup->onDecide = [this](const ARImageDTO& chosen) {
            take(chosen);
            ARCamera::launch(this, [this] { moveToBackScene(); });
        };
        addChild(popup, 2);
        popup->show();
    }

    // The first one gets the place that was tapped, the others the next free ones.
    void take(const ARImageDTO& who) {
        if (_place < 0)
            game()->getARSvc()->addSelectInfo(who);
        else
            game()->getARSvc()->updateSelectInfoAtIndex(std::exchange(_place, -1), who);
    }

    int _place;
};

static const SceneManager::Builder people(SceneType::ARSelect, 1, [](const SceneStackInfo& entry) {
    return make<ARSelectScene>(entry.get(0));
});
