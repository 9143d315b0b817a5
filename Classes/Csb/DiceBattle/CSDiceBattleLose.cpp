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

// The screen for a lost battle, with a button to give up and one to pay for another try. It is hidden until show().
bool CSDiceBattleLose::init() {
    BaseCsb::init();
    ButtonWick* giveUpButton = addButton("//btn_back", [this] { giveUpIfUndecided(); });
    giveUpButton->ignoreHastyTaps();  // as giving up cannot be undone
    addButton("//btn_retry", [this] { onTapRetry(); });
    need<Particles>(getCsb(), "particle_retry")->stop();  // these sparks fly when the player tries again
    gotoStartFrameAndPause("show");
    return true;
}

// ---- What the player can pay with ----

void CSDiceBattleLose::show() {
    listen(GameEvent::updateCoinCount, [this] { onCoinCountChanged(); });
    updateCoinAmount();
}

void CSDiceBattleLose::onCoinCountChanged() {
    showCoinsAndPrice();
    const auto battle = dungeon()->getLastPlayerDiceBattleInfo();
    const bool hasPaid = battle && battle->state == PlayerDungeonDiceBattleEntity::Fighting;
    if (hasPaid) retryIfUndecided();
}

// The player may need coins for another try. Called when the screen opens, and whenever the player returns to the app.
void CSDiceBattleLose::updateCoinAmount() {
    if (_isDecided) return;  // the player has given up, or paid for another try
    coins()->clearCoinCountCache();
    showCoinsAndPrice();  // shows "---" until the server answers
    lockButtons();        // onCoinCountAnswered() unlocks those that the player can use
    // The callback keeps `busy`, which blocks all touches, until the server has answered.
    auto onAnswer = [this, busy = BusyScreen::cover(scene())](Outcome outcome) { onCoinCountAnswered(outcome); };
    coins()->getCoinAmountFromServer(StageId::BattleLost, whileAlive(this, onAnswer));
}

void CSDiceBattleLose::onCoinCountAnswered(Outcome outcome) {
    const bool canRetry = outcome == Outcome::Done || canRetryByOden();
    getButtonWick("//btn_back")->unlock();
    if (canRetry) getButtonWick("//btn_retry")->unlock();
    if (!_hasAppeared) appear();
}

void CSDiceBattleLose::appear() {
    _hasAppeared = true;
    ButtonWick::guardAgainstHastyTaps();  // else a quick tap that was meant for the battle might give up
    playAnimation("show", [this] { loopAnimation("loop"); });
}

static std::string getPriceText() {
    const DungeonParamEntity& param = dungeonParam();
    if (canRetryByOden())
        return replaceWord(param.retry_oden_text, "{retry_cost_oden}", std::to_string(param.retry_cost_oden));
    return replaceWord(param.retry_coin_text, "{retry_cost_coin}", std::to_string(param.retry_cost_coin));
}

void CSDiceBattleLose::showCoinsAndPrice() {
    constexpr float maxWidth = 80;
    Node* panel = need(getCsb(), "node_ui");
    auto* freeCoins = need<Text>(panel, "Text_01");
    auto* paidCoins = need<Text>(panel, "Text_02");
    auto* oden = need<Text>(panel, "Text_03");  // a dish that pays for another try instead of coins
    auto* price = need<Text>(panel, "text_description_1");
    showAmount(freeCoins, coins()->getGCoinCount(), maxWidth);
    showAmount(paidCoins, coins()->getPCoinCount(), maxWidth);
    oden->setText(std::to_string(ownedOden()));
    price->setText(getPriceText());
}

// ---- Another try ----

// Another try costs oden, an item of the game, or coins if the player has too few oden.
void CSDiceBattleLose::onTapRetry() {
    if (_isDecided) return;
    const bool hasLeft = leaveIfEventClosed();
    if (hasLeft) return;
    if (canRetryByOden())
        askToPayOden();
    else
        askToPayCoins();
}

void CSDiceBattleLose::askToPayOden() {
    auto* question = make<CSPopupSelect>("ポコ丸のおでんを使用して\n「リトライ」しますか？");
    question->onTapYes = [this] { payOden(); };
    openPopup(this, question);
}

void CSDiceBattleLose::payOden() {
    if (_isDecided) return;
    const bool hasLeft = leaveIfEventClosed();  // the event may have closed while the question was open
    if (hasLeft) return;
    const bool isPaid = dungeon()->payOdenToFightOn();
    if (isPaid) retryIfUndecided();
}

// When the player has paid, onCoinCountChanged() goes on with the battle.
void CSDiceBattleLose::askToPayCoins() {
    if (willShowUseCoinPopup && !willShowUseCoinPopup()) return;
    auto* payment = make<CSPopupCoinUse>(CSPopupCoinUse::Type::BattleRetry, dungeonParam().retry_cost_coin);
    payment->preparePurchase = [] { return dungeon()->getRetryPurchase(); };
    payment->setName("CSPopupCoinUse");
    openPopup(this, payment);
}

void CSDiceBattleLose::giveUpIfUndecided() {
    if (_isDecided) return;
    _isDecided = true;
    onTapGiveUp();
}

void CSDiceBattleLose::retryIfUndecided() {
    if (_isDecided) return;
    _isDecided = true;
    onRetry();
}

// Leads back into the battle when the player has paid for another try.
void CSDiceBattleLose::playRetryAnimation(std::function<void()> onEnded) {
    constexpr int framesUntilSound = 35;
    constexpr float quiet = 0.2f, normal = 1;
    fireAfterFrameCount(framesUntilSound, [] {
        sounds()->limitBackgroundMusicVolume(quiet);  // while the animation's sound plays
        sounds()->playEffect(Sound::again);
    });
    leave("retry", [this, onEnded = std::move(onEnded)] {  // called when the screen has disappeared
        sounds()->limitBackgroundMusicVolume(normal);
        playSparks();
        onEnded();
    });
}

// This node is removed before the sparks end.
void CSDiceBattleLose::playSparks() {
    RefPtr<Particles> sparks = need<Particles>(getCsb(), "particle_retry");
    sparks->removeFromParent();
    scene()->addChild(sparks, z());
    sparks->setRemovedWhenFinished(true);
    sparks->restart();
}
