#include "Csb/Common/CSPopupShare.h"
#include "Csb/SlotScene/CSSlotScene.h"
#include "Scene/CasinoBaseScene.h"
#include "SceneManager.h"
#include "Service/CommonService.h"
#include "SoundManager.h"
#include "engine/base/Frame.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }
static CasinoService* casino() { return game()->getCasinoSvc(); }

// The slot machine. It plays by itself when the player wants it to.
class SlotScene : public CasinoBaseScene {
public:
    void onEnter() override {
        CasinoBaseScene::onEnter();
        SoundManager::getInstance()->playBackgroundMusic(game()->getSlotLotterySvc()->isFever()
                                                             ? "3100db5775213469ae3621b8665187c35b9e32fb.png"
                                                             : "16c0e6e234504d9facd62938c4ddec9c754e4493.png");
    }
    void onEnterTransitionDidFinish() override {
        CasinoBaseScene::onEnterTransitionDidFinish();
        if (std::exchange(casino()->playerCasino.has_played_slot_today, 1) == 0)
            CommonService::sendEvent("playSlot", "");
        schedule(
            this, "autoStop",
            [this](float) {
                if (casino()->playerCasino.is_auto_stop_slot) _screen->getSlotBody()->autoStopSlot();
            },
            0.05f);
    }

protected:
    void initUI() override {
        CasinoBaseScene::initUI();
        _screen = make<CSSlotScene>();
        _screen->onTapReturn = [this] { leave(); };
        _screen->onTapCamera = [this] { show(make<CSPopupShare>()); };
        _screen->onTapUltraFever = [this] { showPopupUltraFever(); };
        _screen->onTooFewTickets = [this] { showPopupRecoverTickets(ServerService::StageId::SlotRecovery); };
        addChild(_screen);
        initMenu(1, 2);
    }
    void updateCurrTicketCount() override { _screen->updateCurrTicketCount(); }

private:
    void show(BasePopup* popup) {
        addChild(popup, 2);
        popup->show();
    }
    void showPopupUltraFever() {
        auto* popup = make<CSPopupUltraFever>();
        popup->onStart = [this] { _screen->startUltraFever(); };
        show(popup);
    }
    // Games that are left wait here; without any, the lobby is where one goes on.
    void leave() {
        auto* scenes = SceneManager::getInstance();
        if (!casino()->isInCasinoTerm())
            moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
        else if (!casino()->isSlotHoldingOn())
            moveToNextSceneWithSceneStackInfo(scenes->getSceneStackInfoInMoveToCasino(TransitionPW::Type::White));
        else if (scenes->getPrevSceneType() == SceneType::Casino)
            moveToHomeScene();
        else
            moveToBackScene();
    }

    CSSlotScene* _screen = nullptr;
};

static const SceneManager::Builder slot(SceneType::Slot, 0, [](const SceneStackInfo&) { return make<SlotScene>(); });
