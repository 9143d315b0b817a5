#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "SceneStackInfo.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/AdService.h"
#include "Service/Game/Cheats.h"
#include "Service/Game/DebugService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemService.h"
#include "Utils/TimeUtil.h"

using namespace engine;
using std::to_string;

// The result reads the present value at each call.
template <class T> static std::function<std::string()> number(T& value, const char* unit = "") {
    return [&value, unit] { return to_string(value) + unit; };
}

// ---- Stored rows ----

static void showRow(DebugMenu& menu, const RowMap& row) {
    DebugPage& page = *menu.addListPage();
    for (const auto& [column, value] : row) page.addText(column + " : " + value);
}

template <class Row> static void showRow(DebugMenu& menu, int id) {
    showRow(menu, PlayerDAO<Row>::getInstance()->getDataById(id));
}

static void setPlayerCharaInfoList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (int chara = 1; chara <= 6; ++chara)
        page.addAction("chara_id:" + to_string(chara), [&menu, chara] { showRow<PlayerCharaEntity>(menu, chara); });
}

void DebugPages::setPlayerEventInfoList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& event : allRows<PlayerEventEntity>())
        page.addAction("event_id:" + to_string(event.event_id),
                       [&menu, id = event.id] { showRow<PlayerEventEntity>(menu, id); });
}

// ---- Money, tickets and experience ----

static void addAmount(DebugPage& page, const std::string& name, DebugPage::Value value,
                      std::function<void(int direction)> change) {
    page.addAction("タップで" + name + "増やす: ", value, [change] { change(1); });
    page.addAction("タップで" + name + "減らす: ", value, [change] { change(-1); });
}

// Experience for each step on the board.
static void changeExperienceFactor(int direction) {
    auto param = game()->getSugorokuParam();
    param.trip_exp_factor += direction * 10;
    game()->setSugorokuParam(param);
}

void DebugPages::setPlayerInfoTopMenu(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addAction("player", [&menu] { showRow<PlayerEntity>(menu, 1); });  // the table's only row
    page.addAction("player_chara", [&menu] { setPlayerCharaInfoList(menu); });
    page.addAction("キャラの好感度操作", [&menu] { setPlayerCharaLoveRateUpdateList(menu); });
    page.addAction("キャラの旅レベル操作", [&menu] { setPlayerCharaTripLevelUpdateList(menu); });
    page.addSwitch("サイコロスキップモード: ", player().is_auto_dice_mode);
    page.addAction("タップで大富豪", [] { Cheats::setYen(9'999'999); });
    page.addAction("タップで大貧民", [] { Cheats::setYen(0); });
    addAmount(page, "所持金", number(player().yen, "円"),
              [](int direction) { Cheats::addGoods(GoodsCode::money, direction * 1000); });
    addAmount(page, "チケット", number(player().ticket, "枚"),
              [](int direction) { Cheats::addGoods(GoodsCode::ticket, direction * 100); });
    addAmount(
        page, "経験値係数を", [] { return to_string(game()->getSugorokuParam().trip_exp_factor); },
        changeExperienceFactor);
}

// ---- The six characters: sets one value for all of them or for one ----

static std::vector<CharaEntity> playerCharas() {
    auto charas = allRows<CharaEntity>();
    charas.resize(std::min(charas.size(), game()->_playerCharaList.size()));
    return charas;
}

static void forAll(const std::function<void(CharaType)>& change) {
    for (const CharaDTO& chara : game()->_playerCharaList) change(charaOf(chara.id));
}

static void resetLove(CharaType chara) { Cheats::setLoveRate(chara, 0); }
static void setLoveToMax(CharaType chara) { Cheats::setLoveRate(chara, game()->getRoomParam().love_rate_max); }

static std::string loveTitle(const CharaEntity& row) {
    return row.name + "の好感度（charaId:" + to_string(row.id) + "）";
}

static void addMaxLove(DebugPage& page, const CharaEntity& row) {
    const std::string title = loveTitle(row) + "MAXに更新";
    page.addConfirmedAction(title, title + "しますか？", [chara = charaOf(row.id)] { setLoveToMax(chara); });
}

static void addLoveCounter(DebugPage& page, const CharaEntity& row) {
    const CharaType chara = charaOf(row.id);
    auto describe = [chara] { return to_string(game()->getPlayerCharaInfo(chara).love_rate); };
    auto change = [chara](int direction) {
        constexpr int step = 5;
        Cheats::addLoveRate(chara, step * direction);
    };
    page.addNumber(loveTitle(row) + ": ", describe, change);
}

void DebugPages::setPlayerCharaLoveRateUpdateList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addConfirmedAction("全キャラの好感度リセット", "全キャラの好感度をリセットしますか？",
                            [] { forAll(resetLove); });
    page.addConfirmedAction("全キャラの好感度MAX", "全キャラの好感度をMAXに更新しますか？",
                            [] { forAll(setLoveToMax); });
    for (const CharaEntity& row : playerCharas()) addMaxLove(page, row);
    for (const CharaEntity& row : playerCharas()) addLoveCounter(page, row);
}

void DebugPages::setPlayerCharaTripLevelUpdateList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto reset = [](CharaType chara) { Cheats::setTripLevel(chara, 1); };
    auto setToMax = [](CharaType chara) { Cheats::setTripLevel(chara, game()->getPlayerCharaInfo(chara).maxLevel); };
    page.addConfirmedAction("全キャラの旅レベルリセット", "全キャラの旅レベルをリセットしますか？",
                            [=] { forAll(reset); });
    page.addConfirmedAction("全キャラの旅レベルMAXに更新", "全キャラの旅レベルをMAXに更新しますか？",
                            [=] { forAll(setToMax); });
    for (const CharaEntity& row : playerCharas()) {
        const CharaType chara = charaOf(row.id);
        const std::string title = row.name + "の旅レベル（charaId:" + to_string(row.id) + "）: ";
        page.addNumber(title, number(game()->getPlayerCharaInfo(row.id).trip_level),
                       [chara](int direction) { Cheats::addTripLevels(chara, direction); });
    }
}

// ---- Login bonus ----

// A phase is a series of bonuses, one for each day.
void DebugPages::setLoginBonusDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addSwitch("全アイテム表示フラグ: ", debug().showAllLoginBonusItems);
    page.addNumber("ログボ第◯弾: ", number(player().login_bonus_phase),
                   [](int direction) { Cheats::shiftLoginBonus(/*phases=*/direction, /*days=*/0); });
    page.addNumber("ログボ日数: ", number(player().login_bonus_day),
                   [](int direction) { Cheats::shiftLoginBonus(/*phases=*/0, /*days=*/direction); });
    page.addAction(
        "次回ログボ日時リセット: ", [] { return PWUtils::TimeUtil::getJstDate(player().next_login_bonus_earned_at); },
        Cheats::makeLoginBonusDue);
    page.addConfirmedAction(
        "ログインボーナスDemo",
        "ログインボーナス画面DemoPlayしますか？\n全てのアイテムが付与済みの場合は画面遷移しません。\n", [&menu] {
            Cheats::makeLoginBonusDue();
            const bool isBonusLeft = game()->getLoginBonusSvc()->canGetBonus();
            if (isBonusLeft) moveTo(menu, SceneStackInfo(SceneType::LoginBonus));
        });
}

// ---- Dice and other items ----

static void addCount(DebugPage& page, const char* title, std::string_view code) {
    page.addNumber(
        title, [code] { return to_string(Goods::of(code).getOwnedCount()); },
        [code](int direction) { Cheats::addGoods(code, direction); });
}

void DebugPages::setDiceDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addNumber("残り動画視聴回数の変更: ", number(player().available_video_count), Cheats::addVideos);
    page.addNumber("残りサイコロ回数の変更: ", number(player().dice_count),
                   [](int direction) { direction > 0 ? Cheats::addDie() : Cheats::removeDie(); });
    addCount(page, "ゴールドサイコロ回数の変更: ", GoodsCode::goldDice);
    addCount(page, "シルバーサイコロ回数の変更: ", GoodsCode::silverDice);
}

// Changes how many the player has of some items: tickets for better odds at the slot machine ("Ultra Fever"), second
// dice for a throw in a battle, and a dish ("oden").
void DebugPages::setItemDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addNumber(
        "UFチケット: ", [] { return to_string(casino()->getUltraFeverTicketCount()); },
        [](int direction) {
            if (direction > 0)
                casino()->incUltraFeverTicketCount(1);
            else
                casino()->decUltraFeverTicketCount();
        });
    addCount(page, "2倍サイコロ: ", GoodsCode::doubleDice);
    addCount(page, "ポコ丸のおでん: ", GoodsCode::oden);
}

// ---- Videos and gifts ----

static void startAdMob() {
    game()->getAdSvc()->setIsInitializedAdMobRewardedVideo(true);
    NativeExt::AdNativeBridge::initAdMobVideo();
}

// For testing what happens when video ads fail. They come from the ad network Adstir or, when it has failed too often,
// from AdMob. The number of failures can be changed here. The game ignores the three switches at present, but the
// second one starts AdMob.
void DebugPages::setVideoAdDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addSwitch("Adstir動画広告読み込み失敗フラグ: ", debug().adstirVideoLoadFailure);
    page.addSwitch(
        "AdMob動画広告読み込み失敗フラグ: ", [] { return debug().admobVideoLoadFailure; },
        [](bool isFailing) {
            debug().admobVideoLoadFailure = isFailing;
            startAdMob();  // which otherwise starts only when Adstir has failed too often
        });
    page.addSwitch("動画視聴ボタン空押しモード: ", debug().videoButtonEmptyPushMode);
    page.addNumber("Adstir動画広告失敗回数: ", number(player().failed_adstir_video_count), [](int direction) {
        Cheats::addFailedVideos(direction);
        const bool isAdMobNeeded = game()->getAdSvc()->shouldInitializeAdMobRewardedVideo();
        if (isAdMobNeeded) startAdMob();
    });
    const CommonParamEntity& limits = game()->getCommonParam();
    page.addText("AdMob切り替えに必要な失敗回数(iOS): " + to_string(limits.failed_adstir_video_max_count_ios));
    page.addText("AdMob切り替えに必要な失敗回数(Android): " + to_string(limits.failed_adstir_video_max_count_android));
}

void DebugPages::setGiftBoxDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& gift : allRows<PlayerGiftBoxEntity>())
        page.addText("種類: " + gift.type + ", id: " + to_string(gift.param_1) + ", 量: " + to_string(gift.amount) +
                     ",\n付与" + PWUtils::TimeUtil::getJstDate(gift.created_at) + ", \n受取: " + gift.received_date);
}
