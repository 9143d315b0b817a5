#include "Csb/AlbumScene/CSAlbumCharaScene.h"
#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Album/ARService.h"
#include "Sounds.h"

using namespace engine;
using AlbumTab = CSAlbumScene02::Tab;

// The menu is hidden while the character's clothes are listed.
class AlbumCharaScene : public SceneWick {
public:
    explicit AlbumCharaScene(int charaId) : _charaId(charaId) {}

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override {
        SceneWick::initUI();
        _page = make<CSAlbumCharaScene>(_charaId);
        _page->onTapBtn = [this](CSAlbumCharaScene::BtnTag button) { onTapBtn(button); };
        _page->onCostumeListClosed = [this] { getMenu()->playAnimation("out_01"); };
        addChild(_page);
        initMenu(1, 2);
    }

private:
    void onTapBtn(CSAlbumCharaScene::BtnTag button) {
        using enum CSAlbumCharaScene::BtnTag;
        switch (button) {
        case Back: return moveToBackScene();
        case RealClothes: return getMenu()->playAnimation("in_01");
        case AR: return moveToARScene();
        case Presents: return moveToDetail(AlbumTab::Presents);
        case Photos: return moveToDetail(AlbumTab::Photos);
        default: return moveToDetail(AlbumTab::Clothes);
        }
    }
    void moveToDetail(AlbumTab tab) {
        moveToNextSceneWithSceneStackInfo(
            SceneStackInfo(SceneType::AlbumDetail, TransitionPW::Type::White, _charaId, tab));
    }
    void moveToARScene() {
        game()->getARSvc()->setARSceneStartInfo(ARImageDTO(_page->getCurrentStoryCharaSeqDTO()));
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR));
    }

    int _charaId;
    CSAlbumCharaScene* _page = nullptr;
};

static Scene* buildPage(const SceneStackInfo& entry) { return make<AlbumCharaScene>(entry.get(0)); }

static const SceneManager::Builder page(SceneType::AlbumChara, {.parameters = 1, .returnsFromMenu = true}, buildPage);
