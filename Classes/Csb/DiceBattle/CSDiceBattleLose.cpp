#include "Csb/DiceBattle/CSDiceBattleLose.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Shop/ItemService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Scene.h"

using namespace engine;
using namespace PWUtils::StringUtil;

static const DungeonParamEntity& dungeonParam() { return game()->getDungeonParam(); }
static std::int64_t ownedOden() { return game()->getItemSvc()->getCount(GoodsCode::oden); }
static bool canRetryByOden() { return ownedOden() >= dungeonParam().retry_cost_oden; }

bool CSDiceBattleLose::init() {
    BaseCsb::init();
    addButton("//btn_back", [this] { giveUp(); })->setDeliberate();
    addButton("//btn_retry", [this] { onTapRetry(); });
    need<Particles>(getCsb(), "particle_retry")->stop();
    gotoStartFrameAndPause("show");
    return true;
}

// ---- What the player can pay with ----

void CSDiceBattleLose::show() {
    listen(GameEvent::updateCoinCount, [this] {
        showMeans();
        auto battle = dungeon()->getLastPlayerDiceBattleInfo();
        if (battle && battle->state == PlayerDungeonDiceBattleEntity::Active) retry();  // it has been paid
    });
    updateCoinAmount();
}

void CSDiceBattleLose::updateCoinAmount() {
    if (_isDecided) return;
    coins()->clearCoinCountCache();
    showMeans();
    lockButtons();
    auto answered = [this, busy = BusyScreen::cover(scene())](Outcome outcome) {
        endCounting(/*canRetry=*/outcome == Outcome::Done || canRetryByOden());
    };
    coins()->getCoinAmountFromServer(StageId::BattleLost, whileAlive(this, answered));
}

static std::string getPriceText() {
    const DungeonParamEntity& param = dungeonParam();
    if (canRetryByOden())
        return replaceWord(param.retry_oden_text, "{retry_cost_oden}", std::to_string(param.retry_cost_oden));
    return replaceWord(param.retry_coin_text, "{retry_cost_coin}", std::to_string(param.retry_cost_coin));
}

void CSDiceBattleLose::showMeans() {
    constexpr float room = 80;  // beside the coin
    Node* panel = need(getCsb(), "node_ui");
    showAmount(need<Text>(panel, "Text_01"), coins()->getGCoinCount(), room);
    showAmount(need<Text>(panel, "Text_02"), coins()->getPCoinCount(), room);
    need<Text>(panel, "Text_03")->setText(std::to_string(ownedOden()));
    need<Text>(panel, "text_description_1")->setText(getPriceText());
}

// Called when the request for the coin counts has ended: at the beginning, and after each return to the app.
void CSDiceBattleLose::endCounting(bool canRetry) {
    getButtonWick("//btn_back")->unlock();
    if (canRetry) getButtonWick("//btn_retry")->unlock();
    if (_hasAppeared) return;
    _hasAppeared = true;
    ButtonWick::noticePopup();  // so that btn_back ignores quick taps that were meant for the battle
    playAnimation("show", false, [this] { playAnimation("loop", true); });
}

// ---- Another try ----

bool CSDiceBattleLose::mayRetry() const { return !_isDecided && (!willTapRetry || willTapRetry()); }

void CSDiceBattleLose::onTapRetry() {
    if (!mayRetry()) return;
    if (canRetryByOden())
        askForOden();
    else
        askForCoins();
}

void CSDiceBattleLose::askForOden() {
    auto* question = make<CSPopupSelect>("ポコ丸のおでんを使用して\n「リトライ」しますか？");
    question->onTapYes = [this] {
        if (!mayRetry()) return;
        const bool isPaid = dungeon()->retryByOden();
        if (isPaid) retry();
    };
    openPopup(this, question);
}

void CSDiceBattleLose::askForCoins() {
    if (willShowUseCoinPopup && !willShowUseCoinPopup()) return;
    auto* payment = make<CSPopupCoinUse>(CSPopupCoinUse::Type::BattleRetry, dungeonParam().retry_cost_coin);
    payment->prepare = [] { return dungeon()->getRetryPurchase(); };
    payment->setName("CSPopupCoinUse");
    openPopup(this, payment);
}

void CSDiceBattleLose::giveUp() {
    if (_isDecided) return;
    _isDecided = true;
    onTapGiveUp();
}

void CSDiceBattleLose::retry() {
    if (_isDecided) return;
    _isDecided = true;
    onRetry();
}

void CSDiceBattleLose::playRetryAnimation(Ended ended) {
    constexpr int framesUntilSound = 35;
    constexpr float quiet = 0.2f;
    fireAfterFrameCount(framesUntilSound, [] {
        sounds()->limitBackgroundMusicVolume(quiet);
        sounds()->playEffect(Sound::again);
    });
    leave("retry", [this, ended = std::move(ended)] {
        sounds()->limitBackgroundMusicVolume(1);  // Sound::again ends together with the animation
        playSparks();
        ended();
    });
}

// Moves the sparks to the scene, since this node is about to be removed.
void CSDiceBattleLose::playSparks() {
    RefPtr<Particles> sparks = need<Particles>(getCsb(), "particle_retry");
    sparks->removeFromParent();
    scene()->addChild(sparks, z());
    sparks->setRemovedWhenFinished(true);
    sparks->restart();
}
