// The album: the list of everybody, a page about each, and the collections of each.
#include "Csb/AlbumScene/CSAlbumCharaScene.h"
#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "Csb/Common/CSPopupInterstitialAd.h"
#include "Csb/Common/FigureCard.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/ARService.h"
#include "Service/AdService.h"
#include "SoundManager.h"

using namespace engine;
using enum TransitionPW::Type;
using AlbumTab = CSAlbumScene02::Tab;

static GameManager* game() { return GameManager::getInstance(); }
static ARImageDTO inCostume(const StoryCharaSeqDTO& chara) {
    ARImageDTO image;
    image.type = ARImageDTO::Type::StoryChara;
    image.storyCharaSeq = chara;
    return image;
}

// ---- Everybody ----

class AlbumScene : public SceneWick {
public:
    void onEnter() override {
        SceneWick::onEnter();
        SoundManager::getInstance()->playBackgroundMusic("ed1b94f140746916f6be6e3e78b9fe59b62facce.png");
    }
    void onEnterTransitionDidFinish() override {
        SceneWick::onEnterTransitionDidFinish();
        if (game()->getAdSvc()->canShowInterstitial()) {
            auto* popup = make<CSPopupInterstitialAd>();
            addChild(popup, 1);
            popup->show();
        }
    }

protected:
    void initUI() override {
        SceneWick::initUI();
        constexpr int storyCharas = 16;
        auto* screen = make<SimpleCsb>("album_scene_01.csb");
        screen->addButton(0, screen->getCsb(), "//btn_Return", [this] { moveToBackScene(); });
        std::vector<FigureCard*> cards;
        for (int chara = 1; chara <= storyCharas; ++chara) {
            auto* card = make<FigureCard>(inCostume(StoryCharaSeqDTO(chara, 1)));
            card->onTap = [this, chara] {
                moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AlbumChara, White, chara));
            };
            cards.push_back(card);
        }
        layOutCards(need<ScrollView>(screen->getCsb(), "ListView"), cards);
        addChild(screen);
    }
};

static const SceneManager::Builder everybody(SceneType::Album, 0,
                                             [](const SceneStackInfo&) { return make<AlbumScene>(); });

// ---- A page about one of them ----

class AlbumCharaScene : public SceneWick {
public:
    explicit AlbumCharaScene(int chara) : _chara(chara) {}

protected:
    void initUI() override {
        SceneWick::initUI();
        _page = make<CSAlbumCharaScene>(_chara);
        _page->onTapBtn = [this](CSAlbumCharaScene::BtnTag button) { tapped(button); };
        _page->onClothesRealListClose = [this] { getMenu()->setVisible(true); };
        addChild(_page);
        initMenu(1, 2);
    }

private:
    void tapped(CSAlbumCharaScene::BtnTag button) {
        using enum CSAlbumCharaScene::BtnTag;
        if (button == Back) return moveToBackScene();
        if (button == RealClothes) return getMenu()->setVisible(false);
        if (button == AR) {
            game()->getARSvc()->setARSceneStartInfo(inCostume(_page->getCurrentStoryCharaSeqDTO()));
            return moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR));
        }
        AlbumTab tab = button == Presents ? AlbumTab::Presents
                       : button == Photos ? AlbumTab::Photos
                                          : AlbumTab::Clothes;
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AlbumDetail, White, _chara, tab));
    }

    int _chara;
    CSAlbumCharaScene* _page = nullptr;
};

static const SceneManager::Builder page(SceneType::AlbumChara, 1, [](const SceneStackInfo& entry) {
    return make<AlbumCharaScene>(entry.get(0));
});

// ---- What there is of one of them ----

class AlbumDetailScene : public SceneWick {
public:
    AlbumDetailScene(int chara, AlbumTab tab) : _chara(chara), _tab(tab) {}

protected:
    void initUI() override {
        SceneWick::initUI();
        auto* screen = make<CSAlbumScene02>(_chara, _tab);
        screen->onTapBackBtn = [this] { moveToBackScene(); };
        // The way back leads to the clothes, whatever tab was open at first.
        screen->onTapARCameraBtn = [this] {
            SceneManager::getInstance()->setCurrentSceneStackInfo(
                SceneStackInfo(SceneType::AlbumDetail, White, _chara, AlbumTab::Clothes));
            moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR));
        };
        addChild(screen);
        initMenu(1, 2);
    }

private:
    int _chara;
    AlbumTab _tab;
};

static const SceneManager::Builder detail(SceneType::AlbumDetail, 2, [](const SceneStackInfo& entry) {
    return make<AlbumDetailScene>(entry.get(0), entry.get<AlbumTab>(1));
});
