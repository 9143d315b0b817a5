#include "Csb/DiceBattle/CSDiceBattleLose.h"
#include "Csb/Common/BusyScreen.h"
#include "Csb/Common/CSPopupCoinUse.h"
#include "Csb/Common/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/DungeonService.h"
#include "Service/ItemService.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace PWUtils::StringUtil;

enum Key { GiveUp, Retry };

static GameManager* game() { return GameManager::getInstance(); }
static const DungeonParamEntity& rules() { return game()->getDungeonParam(); }
static std::int64_t ownedOden() { return game()->getItemSvc()->getCount(ItemService::oden); }
static bool canRetryByOden() { return ownedOden() >= rules().retry_cost_oden; }

bool CSDiceBattleLose::init() {
    BaseCsb::init();
    Node* panel = need(getCsb(), "node_ui");
    need<Text>(panel, "Text_03")->setText(std::to_string(ownedOden()));
    need<Text>(panel, "text_description_1")
        ->setText(
            canRetryByOden()
                ? replaceWord(rules().retry_oden_text, "{retry_cost_oden}", std::to_string(rules().retry_cost_oden))
                : replaceWord(rules().retry_coin_text, "{retry_cost_coin}", std::to_string(rules().retry_cost_coin)));
    addButton(GiveUp, panel, "btn_back", [this] {
        if (!std::exchange(_isDecided, true)) onTapGiveUp();
    });
    addButton(Retry, panel, "btn_retry", [this] { onTapRetry(); });
    return true;
}

void CSDiceBattleLose::show() {
    playAnimation("show", false, [this] { playAnimation("loop", true); });
    updateCoinAmount();
}

void CSDiceBattleLose::updateCoinAmount() {
    auto *free = need<Text>(getCsb(), "node_ui/Text_01"), *paid = need<Text>(getCsb(), "node_ui/Text_02");
    free->setText("---");
    paid->setText("---");
    auto busy = BusyScreen::cover(scene());
    game()->getCoinSvc()->getCoinAmountFromServer(ServerService::StageId::BattleLost,
                                                  whileAlive(this, [this, busy, free, paid](auto&&...) {
                                                      free->setText(commaFormat(game()->getCoinSvc()->getGCoinCount()));
                                                      paid->setText(commaFormat(game()->getCoinSvc()->getPCoinCount()));
                                                  }));
}

// ---- Another try ----

void CSDiceBattleLose::onTapRetry() {
    if (_isDecided || (willTapRetry && !willTapRetry())) return;
    if (canRetryByOden())
        askForOden();
    else
        askForCoins();
}

void CSDiceBattleLose::askForOden() {
    auto* question = make<CSPopupSelect>("ポコ丸のおでんを使用して\n「リトライ」しますか？");
    question->onTapYes = [this] {
        if (game()->getDungeonSvc()->retryByOden()) retry();
    };
    addChild(question, topmost);
    question->show();
}

void CSDiceBattleLose::askForCoins() {
    constexpr const char* name = "CSPopupCoinUse";
    if (child(name)) return;
    auto* payment = make<CSPopupCoinUse>(CSPopupCoinUse::Type::BattleRetry, rules().retry_cost_coin);
    payment->prepare = [] { return game()->getDungeonSvc()->getRetryPurchase(); };
    payment->onUseCoin = [this](CoinType) { retry(); };
    addChild(payment, topmost, name);
    payment->show();
}

void CSDiceBattleLose::retry() {
    if (!std::exchange(_isDecided, true)) onRetry();
}

void CSDiceBattleLose::playRetryAnimation(Ended ended) {
    constexpr int untilSound = 35, length = 60;
    constexpr float quiet = 0.2f;
    fireAfterFrameCount(untilSound, [this] {
        SoundManager::getInstance()->limitBackgroundMusicVolume(quiet);
        SoundManager::getInstance()->playEffect("bfff82c61824fef5e4c0c7a4c72dbf1731878e38.png");
        fireAfterFrameCount(length, [] { SoundManager::getInstance()->limitBackgroundMusicVolume(1); });
    });
    playAnimation("retry", false, std::move(ended));
}
