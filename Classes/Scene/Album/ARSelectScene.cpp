#include "Csb/ARScene/CSARSelectPopup.h"
#include "Csb/ARScene/CSARSelectScene.h"
#include "Element/AR/ARCamera.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Album/ARService.h"

using namespace engine;

static ARService* places() { return game()->getARSvc(); }

// Chooses who comes into the photo. While the camera starts or runs, nobody is chosen and there is no way back.
class ARSelectScene : public SceneWick {
public:
    explicit ARSelectScene(int place) : _place(place) {}

protected:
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

    // The first one gets the place that was tapped, the others the next free ones.
    void updateSelectInfo(const ARImageDTO& who) {
        if (_place < 0)
            places()->addSelectInfo(who);
        else
            places()->updateSelectInfoAtIndex(std::exchange(_place, -1), who);
    }

    void launchARCamera() {
        _isLaunching = true;
        ARCamera::launch(this, [this] {
            _isLaunching = false;
            backScene();
        });
    }

    int _place;
    bool _isLaunching = false;
};

static const SceneManager::Builder people(SceneType::ARSelect, 1, [](const SceneStackInfo& entry) {
    return make<ARSelectScene>(entry.get(0));
});
