#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Sounds.h"

using namespace engine;
using AlbumTab = CSAlbumScene02::Tab;

// The clothes, presents and photos that the player has collected of one character.
class AlbumDetailScene : public SceneWick {
public:
    AlbumDetailScene(int charaId, AlbumTab tab) : _charaId(charaId), _tab(tab) {}

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSAlbumScene02>(_charaId, _tab);
        screen->onTapBackBtn = [this] { moveToBackScene(); };
        screen->onTapARCameraBtn = [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR)); };
        screen->onChangeTab = [this](AlbumTab tab) {
            // So that the same tab is open when the player comes back.
            scenes()->setGlobalMenuSceneStackInfoIfNeeded(
                SceneStackInfo(SceneType::AlbumDetail, TransitionPW::Type::White, _charaId, tab));
        };
        addChild(screen);
        initMenu(1, 2);
    }

private:
    int _charaId;
    AlbumTab _tab;
};

static Scene* buildDetail(const SceneStackInfo& entry) {
    return make<AlbumDetailScene>(entry.get(0), entry.get<AlbumTab>(1));
}

static const SceneManager::Builder detail(SceneType::AlbumDetail, {.parameters = 2, .returnsFromMenu = true},
                                          buildDetail);
