#include "Csb/CasinoScene/CSCasinoScene.h"
#include "Csb/Common/Shop/SaleEnded.h"
#include "Csb/EventScene/CSPopupLargeImage.h"
#include "GameManager.h"
#include "Scene/Casino/CasinoBaseScene.h"
#include "SceneManager.h"
#include "Service/Casino/CasinoService.h"
#include "SoundManager.h"
#include "Sounds.h"

using namespace engine;

// The casino's lobby, where the player pays tickets for games at the slot machine.
class CasinoScene : public CasinoBaseScene {
public:
    void onEnterTransitionDidFinish() override {
        CasinoBaseScene::onEnterTransitionDidFinish();
        _lobby->show([this] {
            const bool isFirstVisit = !casino()->hasPlayedCasino();
            if (!isFirstVisit) return;
            showRulePopup();
            casino()->setCasinoPlayedFlagIfNeeded();
        });
    }

protected:
    const char* music() const override { return Sound::casinoMusic; }
    void initUI() override {
        CasinoBaseScene::initUI();
        _lobby = make<CSCasinoScene>();
        _lobby->onTapReturn = [this] {
            const bool wasOpenedFromSlot = scenes()->getPrevSceneType() == SceneType::Slot;
            if (wasOpenedFromSlot)
                moveToHomeScene();
            else
                moveToBackScene();
        };
        _lobby->onTapExchange = [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Exchange)); };
        _lobby->onTapRule = [this] { showRulePopup(); };
        _lobby->onTapPlay = [this](bool hasPaid) { moveToSlotScene(hasPaid); };
        addChild(_lobby);
    }

private:
    void showRulePopup() { openPopup(this, make<CSPopupLargeImage>("casino_rule_001.png"), 1); }
    void moveToSlotScene(bool hasPaid) {
        if (!hasPaid) {
            const bool hasClosed = !casino()->isInCasinoTerm();
            hasClosed ? showSaleEnded(this) : offerTickets(StageId::CasinoRecovery);
            return;
        }
        sounds()->playVoice(casino()->getCasinoCharaInfo().voice_to_visit_slot);
        _lobby->setIgnoringTouches(true);
        _lobby->hide([this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Slot)); });
    }

    CSCasinoScene* _lobby = nullptr;
};

static Scene* buildLobby(const SceneStackInfo&) {
    casino()->setCasinoChara();
    return make<CasinoScene>();
}

static const SceneManager::Builder lobby(SceneType::Casino, {.canReturn = [] { return casino()->isInCasinoTerm(); }},
                                         buildLobby);
