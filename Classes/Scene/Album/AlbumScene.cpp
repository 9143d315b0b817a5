#include "Csb/AlbumScene/CSAlbumScene01.h"
#include "Csb/Common/Game/CSPopupInterstitialAd.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Game/AdService.h"
#include "Sounds.h"

using namespace engine;

// The list of all characters.
class AlbumScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override {
        SceneWick::onEnterTransitionDidFinish();
        if (game()->getAdSvc()->canShowInterstitial()) openPopup(this, make<CSPopupInterstitialAd>(), 1);
    }

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSAlbumScene01>();
        screen->onTapBackBtn = [this] { moveToBackScene(); };
        screen->onSelectChara = [this](int charaId) {
            moveToNextSceneWithSceneStackInfo(
                SceneStackInfo(SceneType::AlbumChara, TransitionPW::Type::White, charaId));
        };
        addChild(screen);
        keepScrollPosition(need<ListView>(screen->getCsb(), "ListView"));
    }
};

static const SceneManager::Builder album(SceneType::Album, {.mayWait = true},
                                         [](const SceneStackInfo&) { return make<AlbumScene>(); });
