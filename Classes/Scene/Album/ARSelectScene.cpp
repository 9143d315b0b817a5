#include "Csb/ARScene/CSARSelectPopup.h"
#include "Csb/ARScene/CSARSelectScene.h"
#include "Element/AR/ARCamera.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Album/ARService.h"
#include "Sounds.h"

using namespace engine;

static ARService* places() { return game()->getARSvc(); }

// The screen on which the player picks characters for an AR photo. While the camera starts or runs, picking and going
// back are disabled.
class ARSelectScene : public SceneWick {
public:
    explicit ARSelectScene(int place) : _place(place) {}

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSARSelectScene>();
        screen->onTapBack = [this] { backScene(); };
        screen->onSelect = [this](const ARImageDTO& who) { showPopup(who); };
        addChild(screen);
        initMenu(1, 2);
    }

private:
    void backScene() {
        if (!_isLaunching) moveToBackScene();
    }

    void showPopup(const ARImageDTO& who) {
        if (_isLaunching) return;
        auto* popup = make<CSARSelectPopup>(who);
        popup->onNext = [this](const ARImageDTO& chosen) {
            updateSelectInfo(chosen);
            if (!places()->canAddSelectInfo()) backScene();
        };
        popup->onDecide = [this](const ARImageDTO& chosen) {
            updateSelectInfo(chosen);
            launchARCamera();
        };
        openPopup(this, popup, 2);
    }

    // The first choice fills the place that was tapped, later ones the next free places.
    void updateSelectInfo(const ARImageDTO& who) {
        if (_place < 0) return places()->addSelectInfo(who);
        places()->updateSelectInfoAtIndex(std::exchange(_place, -1), who);
        // Coming back here through the menu must not repeat the first choice.
        scenes()->setGlobalMenuSceneStackInfoIfNeeded(
            SceneStackInfo(SceneType::ARSelect, TransitionPW::Type::White, _place));
    }

    void launchARCamera() {
        _isLaunching = true;
        ARCamera::launchARCamera(this, [this] {
            _isLaunching = false;
            backScene();
        });
    }

    int _place;
    bool _isLaunching = false;
};

static Scene* buildSelection(const SceneStackInfo& entry) { return make<ARSelectScene>(entry.get(0)); }

static const SceneManager::Builder people(SceneType::ARSelect, {.parameters = 1, .returnsFromMenu = true},
                                          buildSelection);
