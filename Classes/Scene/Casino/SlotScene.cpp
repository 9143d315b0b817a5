#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/SlotScene/CSPopupSlotInterstitialAd.h"
#include "Csb/SlotScene/CSPopupUltraFever.h"
#include "Csb/SlotScene/CSSlotScene.h"
#include "GameManager.h"
#include "Scene/Casino/CasinoBaseScene.h"
#include "SceneManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"

using namespace engine;

class SlotScene : public CasinoBaseScene {
public:
    void onEnter() override {
        CasinoBaseScene::onEnter();
        hideAdstirBannerForDebug();
    }
    void onEnterTransitionDidFinish() override {
        CasinoBaseScene::onEnterTransitionDidFinish();
        _screen->show();
        casino()->setSlotPlayedFlag();
        constexpr float interval = 0.05f;
        schedule(this, "autoStop", [this](float) { updateAutoPlay(); }, interval);
    }
    void onExit() override {
        CasinoBaseScene::onExit();
        showAdstirBannerForDebug();
    }

protected:
    const char* music() const override { return lottery()->isFever() ? Sound::feverMusic : Sound::casinoMusic; }
    void initUI() override {
        CasinoBaseScene::initUI();
        _screen = make<CSSlotScene>();
        _screen->onTapReturn = [this] { leave(); };
        _screen->onTapCamera = [this] { openPopup(this, make<CSPopupShare>(), Popups); };
        _screen->onTapUltraFever = [this] { showPopupUltraFever(); };
        _screen->onTooFewTickets = [this] { offerTickets(StageId::SlotRecovery); };
        _screen->onAdIsDue = [this] { showAd(); };
        addChild(_screen);
        initMenu(Menu, Popups);
    }

private:
    enum Layer { Menu = 1, Popups };

    // Behind a popup or the menu, auto play begins no new game: the player could not see what it costs and wins.
    void updateAutoPlay() {
        if (!casino()->playerCasino.is_auto_stop_slot) return;
        const bool isHidden = isCovered() || getMenu()->isOpen();
        if (isHidden && !casino()->isAnyReelRotating()) return;
        _screen->getSlotBody()->autoStopSlot();
    }
    void showAd() {
        auto* popup = make<CSPopupSlotInterstitialAd>();
        popup->setName("slotAd");
        openPopup(this, popup);
    }
    void showPopupUltraFever() {
        auto* popup = make<CSPopupUltraFever>();
        popup->onTapYes = [this] { _screen->startUltraFever(); };
        openPopup(this, popup, Popups);
    }
    void leave() {
        const bool hasClosed = !casino()->isInCasinoTerm();
        const bool hasGamesLeft = casino()->isSlotHoldingOn();
        const bool wasOpenedFromLobby = scenes()->getPrevSceneType() == SceneType::Casino;
        if (hasClosed)
            moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
        else if (!hasGamesLeft)  // leads to the lobby, where the player can buy more games
            moveToNextSceneWithSceneStackInfo(scenes()->getSceneStackInfoInMoveToCasino(TransitionPW::Type::White));
        else if (wasOpenedFromLobby)
            moveToHomeScene();
        else
            moveToBackScene();
    }

    CSSlotScene* _screen = nullptr;
};

static Scene* buildSlot(const SceneStackInfo&) {
    casino()->endInterruptedGame();
    return make<SlotScene>();
}

static bool canReturn() { return casino()->isInCasinoTerm() && casino()->isSlotHoldingOn(); }

static const SceneManager::Builder slot(SceneType::Slot, {.returnsFromMenu = true, .canReturn = canReturn}, buildSlot);
