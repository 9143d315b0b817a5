#include "Csb/SlotScene/CSSlotScene.h"
#include "Csb/Common/CSBtnCamera.h"
#include "Csb/Common/CoinEffect.h"
#include "Csb/Common/OutlineRealChara.h"
#include "Csb/Common/RealChara.h"
#include "GameManager.h"
#include "SoundManager.h"
#include "Utils/MathUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static CasinoService* casino() { return GameManager::getInstance()->getCasinoSvc(); }
static SlotLotteryService* lottery() { return GameManager::getInstance()->getSlotLotterySvc(); }

enum Key { ReturnKey, UltraFeverKey };

bool CSSlotScene::init() {
    BaseCsb::init();
    _body = addPart<CSSlotBody>(this, need(getCsb(), "node_slot_body"));
    _body->onShowResult = [this](Result result) { onShowSlotResult(result); };
    _body->onStart = [this] { updateUltraFeverBtn(); };
    _body->onOutOfGames = [this] { showPopupSlotPromo(); };
    _body->getMedalCount()->onSwitched = [this](bool) { updateUltraFeverBtn(); };
    addBtnEvent();
    initHost();

    Node* area = need(getCsb(), "panel_coin_range");
    _coins = make<CoinEffect>();
    _coins->areaWrapper = area;
    _coins->areaSize = area->size();
    _coins->initCoins(casino()->getPictureInfo(PicType::Triple6).coin_amount);
    addChild(_coins);
    _won = addPart<CSSlotCoinText>(this, need(getCsb(), "node_slot_coin_text"));
    setFeverLights(lottery()->isFever());
    updateUltraFeverBtn();
    playAnimation("show", false, [this] { playAnimation("wait", true); });
    return true;
}

// Tickets may come out of the gift box meanwhile.
void CSSlotScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    updateUltraFeverBtn();
    listen("EVENT_CUSTOM_UPDATE_UFT_COUNT", [this](void*) { updateUltraFeverBtn(); });
}

void CSSlotScene::onExit() {
    _coins->stopEffect();
    BaseCsb::onExit();
}

void CSSlotScene::addBtnEvent() {
    addButton(ReturnKey, getCsb(), "//btn_Return", [this] { onTapReturn(); });
    addButton(UltraFeverKey, getCsb(), "//btn_UltraFever", [this] { onTapUltraFever(); });
    addPart<CSBtnCamera>(this, need(getCsb(), "header/node_btn_camera"))->onTap = [this] { onTapCamera(); };
}

// An ultra fever begins between two games, and not while the machine plays by itself.
void CSSlotScene::updateUltraFeverBtn() {
    ButtonWick* button = getButtonWick(UltraFeverKey);
    need<Text>(button->getButton(), "Text_01")->setText(std::to_string(casino()->getUltraFeverTicketCount()));
    button->getButton()->setVisible(!lottery()->isFever());
    if (_body->isSlotWorking() || _body->isPlayingByItself())
        button->lock();
    else
        button->unlock();
}

// ---- The host ----

void CSSlotScene::initHost() {
    CasinoCharaEntity host = casino()->getCasinoCharaInfo();
    _host = make<OutlineRealChara>(StoryCharaSeqDTO(host.chara_id, host.clothes_id));
    _host->act(host);
    need(getCsb(), "slot_base_chara_node")->addChild(_host);
}

void CSSlotScene::playCharaAnim(Result result) {
    auto reaction = casino()->getSlotCharaAnim(result);
    if (!reaction) return;
    _host->act(*reaction);
    SoundManager::getInstance()->playVoice(reaction->voice);
}

// ---- What a game brings ----

void CSSlotScene::onShowSlotResult(Result result) {
    playCharaAnim(result);
    _won->show(lottery()->getEarnedMedalCount());
    if (lottery()->isFever() && casino()->playerCasino.fever_turn_left < 1) finishFever();
    bool isMiss = result >= Result::NopeAll && result <= Result::Skull2;
    if (!isMiss) _coins->playEffect(SlotLotteryService::getPicType(result));
    if (result == Result::Hit666)
        startFever(SlotLotteryService::FeverType::Fever);
    else
        showSlotInterstitialAdIfPossible();
    updateUltraFeverBtn();
}

void CSSlotScene::startUltraFever() {
    SoundManager::getInstance()->playEffect("afb81a264ea978f0a5a84c519dc102c42730c7a0.png");
    startFever(SlotLotteryService::FeverType::UltraFever);
}

void CSSlotScene::startFever(SlotLotteryService::FeverType type) {
    _body->onStartFever(type);
    setFeverLights(true);
    updateUltraFeverBtn();
    SoundManager::getInstance()->playBackgroundMusicAtOnce("3100db5775213469ae3621b8665187c35b9e32fb.png");
}

void CSSlotScene::finishFever() {
    _body->onFinishFever();
    setFeverLights(false);
    SoundManager::getInstance()->playBackgroundMusic("16c0e6e234504d9facd62938c4ddec9c754e4493.png");
}

void CSSlotScene::setFeverLights(bool on) { need(getCsb(), "node_fever")->setVisible(on); }

void CSSlotScene::showSlotInterstitialAdIfPossible() {
    int& games = casino()->playerCasino.slot_count_after_interstital_displayed;
    const CasinoParamEntity& param = casino()->getCasinoParam();
    if (games++ < param.slot_count_to_show_ad) return;
    games = 0;
    if (PWUtils::MathUtil::getRandom_0_1() * 100 > param.slot_interstitial_prob) return;
    auto* popup = make<CSPopupSlotInterstitialAd>();
    addChild(popup, topmost);
    popup->show();
}

// ---- No games are left ----

void CSSlotScene::showPopupSlotPromo() {
    if (_promotion) return;
    Node* place = need(getCsb(), "node_slot_SpeechBalloon");
    if (!casino()->isInCasinoTerm()) {
        auto* balloon = make<SimpleCsb>("casino_SpeechBalloon.csb");
        need<Text>(balloon->getCsb(), "slot_SpeechBalloon_BG/Text_01")
            ->setText(casino()->getCasinoCharaInfo().finish_casino_term_text);
        place->addChild(balloon);
        return balloon->playAnimation("show");
    }
    _promotion = make<CSPopupSlotPromotion>();
    _promotion->onTooFewTickets = [this] { onTooFewTickets(); };
    _promotion->onBought = [this] {
        _promotion = nullptr;
        _body->releaseSlotUse();
    };
    place->addChild(_promotion);
    _promotion->show();
}

void CSSlotScene::updateCurrTicketCount() {
    if (_promotion) _promotion->updateCurrTicketCount();
}
