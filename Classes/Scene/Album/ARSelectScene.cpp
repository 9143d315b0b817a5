#include "Csb/ARScene/CSARSelectPopup.h"
#include "Csb/ARScene/CSARSelectScene.h"
#include "Element/AR/ARCamera.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Album/ARService.h"
#include "Sounds.h"

using namespace engine;

static ARService* photo() { return game()->getARSvc(); }

// The player picks up to six characters for an AR photo.
class ARSelectScene : public SceneWick {
public:
    explicit ARSelectScene(int place) : _place(place) {}

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSARSelectScene>();
        screen->onTapBack = [this] { backScene(); };
        screen->onSelect = [this](const ARImageDTO& chara) { showPopup(chara); };
        addChild(screen);
        initMenu(1, 2);
    }

private:
    void backScene() {
        if (!_isLaunching) moveToBackScene();
    }

    void showPopup(const ARImageDTO& chara) {
        if (_isLaunching) return;
        auto* popup = make<CSARSelectPopup>(chara);
        popup->onNext = [this](const ARImageDTO& chosen) {
            updateSelectInfo(chosen);
            const bool isPhotoFull = !photo()->canAddSelectInfo();
            if (isPhotoFull) backScene();
        };
        popup->onDecide = [this](const ARImageDTO& chosen) {
            updateSelectInfo(chosen);
            launchARCamera();
        };
        openPopup(this, popup, 2);
    }

    // The first character gets the place that the player has tapped on the previous screen, each later one the next
    // empty place.
    void updateSelectInfo(const ARImageDTO& chara) {
        if (_place == nextFreePlace) return photo()->addSelectInfo(chara);
        photo()->updateSelectInfoAtIndex(_place, chara);
        _place = nextFreePlace;
        // If the player comes back here through the menu, the next character must not replace the first one.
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

    static constexpr int nextFreePlace = -1;
    int _place;
    bool _isLaunching = false;
};

static Scene* buildSelection(const SceneStackInfo& entry) { return make<ARSelectScene>(entry.get(0)); }

static const SceneManager::Builder selection(SceneType::ARSelect, {.parameters = 1, .returnsFromMenu = true},
                                             buildSelection);
