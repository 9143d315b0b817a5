#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Sounds.h"

using namespace engine;
using AlbumTab = CSAlbumScene02::Tab;

// The screen of what the player has collected for one character: clothes, presents and photos.
class AlbumDetailScene : public SceneWick {
public:
    AlbumDetailScene(int chara, AlbumTab tab) : _chara(chara), _tab(tab) {}

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSAlbumScene02>(_chara, _tab);
        screen->onTapBackBtn = [this] { moveToBackScene(); };
        screen->onTapARCameraBtn = [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR)); };
        screen->onChangeTab = [this](AlbumTab tab) {  // to which "back" and the menu then lead
            scenes()->setGlobalMenuSceneStackInfoIfNeeded(
                SceneStackInfo(SceneType::AlbumDetail, TransitionPW::Type::White, _chara, tab));
        };
        addChild(screen);
        initMenu(1, 2);
    }

private:
    int _chara;
    AlbumTab _tab;
};

static Scene* buildDetail(const SceneStackInfo& entry) {
    return make<AlbumDetailScene>(entry.get(0), entry.get<AlbumTab>(1));
}

static const SceneManager::Builder detail(SceneType::AlbumDetail, {.parameters = 2, .returnsFromMenu = true},
                                          buildDetail);
