// What the player is and has.
#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/AdService.h"
#include "Service/Game/DebugService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Shop/ItemService.h"
#include "Utils/TimeUtil.h"

using namespace engine;
using std::to_string;

static DebugService& debug() { return *game()->getDebugSvc(); }

template <class T> static std::function<std::string()> number(T& value, const char* unit = "") {
    return [&value, unit] { return to_string(value) + unit; };
}

// ---- Stored rows ----

static void showRow(DebugMenu& menu, const RowMap& row) {
    DebugPage& page = *menu.addListPage();
    for (const auto& [column, value] : row) page.show(column + " : " + value);
}

template <class Row> static void showRow(DebugMenu& menu, int id) {
    showRow(menu, PlayerDAO<Row>::getInstance()->getDataById(id));
}

static void setPlayerCharaInfoList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (int chara = 1; chara <= 6; ++chara)
        page.tap("chara_id:" + to_string(chara), [&menu, chara] { showRow<PlayerCharaEntity>(menu, chara); });
}

void DebugPages::setPlayerEventInfoList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& event : allRows<PlayerEventEntity>())
        page.tap("event_id:" + to_string(event.event_id),
                 [&menu, id = event.id] { showRow<PlayerEventEntity>(menu, id); });
}

// ---- Money, tickets and experience ----

void DebugPages::setPlayerInfoTopMenu(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto setYen = [](std::int64_t yen) {
        return [yen] {
            player().yen = yen;
            game()->savePlayerData();
        };
    };
    page.tap("player", [&menu] { showRow<PlayerEntity>(menu, 1); });
    page.tap("player_chara", [&menu] { setPlayerCharaInfoList(menu); });
    page.tap("キャラの好感度操作", [&menu] { setPlayerCharaLoveRateUpdateList(menu); });
    page.tap("キャラの旅レベル操作", [&menu] { setPlayerCharaTripLevelUpdateList(menu); });
    page.toggle("サイコロスキップモード: ", player().is_auto_dice_mode);
    page.tap("タップで大富豪", setYen(9'999'999));
    page.tap("タップで大貧民", setYen(0));

    struct {
        const char* name;
        std::function<std::string()> value;
        std::function<void(int way)> change;
    } amounts[] = {
        {"所持金", number(player().yen, "円"), [](int way) { game()->increaseYen(way * 1000, true); }},
        {"チケット", number(player().ticket, "枚"),
         [](int way) { player().ticket = std::max(player().ticket + way * 100, 0); }},
        {"経験値係数を", [] { return to_string(game()->getSugorokuParam().trip_exp_factor); },
         [](int way) {
             auto param = game()->getSugorokuParam();
             param.trip_exp_factor += way * 10;
             game()->setSugorokuParam(param);
         }},
    };
    for (const auto& [name, value, change] : amounts) {
        page.tap(std::string("タップで") + name + "増やす: ", value, [change] { change(1); });
        page.tap(std::string("タップで") + name + "減らす: ", value, [change] { change(-1); });
    }
}

// ---- The six characters: one value of theirs, for all or for one ----

static std::vector<CharaEntity> travellers() {
    auto charas = allRows<CharaEntity>();
    charas.resize(std::min(charas.size(), game()->_playerCharaList.size()));
    return charas;
}

static void setForAll(const std::function<void(CharaDTO&)>& set) {
    for (CharaDTO& chara : game()->_playerCharaList) set(chara);
    game()->savePlayerData();
}

void DebugPages::setPlayerCharaLoveRateUpdateList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    const int most = game()->getRoomParam().love_rate_max;
    page.confirm("全キャラの好感度リセット", "全キャラの好感度をリセットしますか？",
                 [] { setForAll([](CharaDTO& chara) { chara.love_rate = 0; }); });
    page.confirm("全キャラの好感度MAX", "全キャラの好感度をMAXに更新しますか？",
                 [=] { setForAll([=](CharaDTO& chara) { chara.love_rate = most; }); });
    auto label = [](const CharaEntity& chara) {
        return chara.name + "の好感度（charaId:" + to_string(chara.id) + "）";
    };
    int position = 0;
    for (const CharaEntity& chara : travellers()) {
        const std::string title = label(chara) + "MAXに更新";
        page.confirm(title, title + "しますか？", [=, place = ++position] {
            game()->getPlayerCharaInfo(place).love_rate = most;
            game()->savePlayerData();
        });
    }
    position = 0;
    for (const CharaEntity& chara : travellers()) {
        ++position;
        page.adjust(label(chara) + ": ", number(game()->getPlayerCharaInfo(position).love_rate),
                    [position](int way) { game()->increaseLoveRate(position, way * 5); });
    }
}

void DebugPages::setPlayerCharaTripLevelUpdateList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto setLevel = [](CharaDTO& chara, int level) {
        chara.trip_level = level;
        chara.trip_exp = chara.total_trip_exp = 0;
    };
    page.confirm("全キャラの旅レベルリセット", "全キャラの旅レベルをリセットしますか？",
                 [=] { setForAll([=](CharaDTO& chara) { setLevel(chara, 1); }); });
    page.confirm("全キャラの旅レベルMAXに更新", "全キャラの旅レベルをMAXに更新しますか？",
                 [=] { setForAll([=](CharaDTO& chara) { setLevel(chara, chara.maxLevel); }); });
    int position = 0;
    for (const CharaEntity& chara : travellers()) {
        CharaDTO& level = game()->getPlayerCharaInfo(++position);
        page.adjust(chara.name + "の旅レベル（charaId:" + to_string(chara.id) + "）: ", number(level.trip_level),
                    [&level](int way) {
                        level.trip_level = std::clamp(level.trip_level + way, 1, std::max(level.maxLevel, 1));
                        game()->savePlayerData();
                    });
    }
}

// ---- Login bonus ----

void DebugPages::setLoginBonusDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto setDue = [] { player().next_login_bonus_earned_at = PWUtils::TimeUtil::getNow(); };
    page.toggle("全アイテム表示フラグ: ", debug().showAllLoginBonusItems);
    page.adjust("ログボ第◯弾: ", number(player().login_bonus_phase),
                [](int way) { player().login_bonus_phase += way; });
    page.adjust("ログボ日数: ", number(player().login_bonus_day), [](int way) { player().login_bonus_day += way; });
    page.tap(
        "次回ログボ日時リセット: ", [] { return PWUtils::TimeUtil::getJstDate(player().next_login_bonus_earned_at); },
        setDue);
    page.confirm("ログインボーナスDemo",
                 "ログインボーナス画面DemoPlayしますか？\n全てのアイテムが付与済みの場合は画面遷移しません。\n",
                 [&menu, setDue] {
                     setDue();
                     if (game()->getLoginBonusSvc()->canGetBonus()) moveTo(menu, SceneStackInfo(SceneType::LoginBonus));
                 });
}

// ---- Dice and other things that are used up ----

static PlayerDiceEntity dice() { return rowById<PlayerDiceEntity>(1).value_or(PlayerDiceEntity{.id = 1}); }

static void addSpecialDice(DebugPage& page, const char* title, int PlayerDiceEntity::*count) {
    page.adjust(
        title, [count] { return to_string(dice().*count); },
        [count](int way) {
            PlayerDiceEntity row = dice();
            row.*count += way;
            PlayerDAO<PlayerDiceEntity>::getInstance()->updateData(row);
        });
}

void DebugPages::setDiceDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.adjust("残り動画視聴回数の変更: ", number(player().available_video_count),
                [](int way) { player().available_video_count += way; });
    page.adjust("残りサイコロ回数の変更: ", number(player().dice_count),
                [](int way) { way > 0 ? sugoroku()->recoverDiceCount(1) : sugoroku()->decreaseDiceCount(); });
    addSpecialDice(page, "ゴールドサイコロ回数の変更: ", &PlayerDiceEntity::gold_dice_count);
    addSpecialDice(page, "シルバーサイコロ回数の変更: ", &PlayerDiceEntity::silver_dice_count);
}

void DebugPages::setItemDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.adjust(
        "UFチケット: ", [] { return to_string(casino()->getUltraFeverTicketCount()); },
        [](int way) {
            way > 0 ? casino()->incUltraFeverTicketCount(1) : static_cast<void>(casino()->decUltraFeverTicketCount());
        });
    auto addItem = [&](const char* title, const char* item) {
        page.adjust(
            title, [=] { return to_string(game()->getItemSvc()->getCount(item)); },
            [=](int way) { game()->getItemSvc()->increaseCount(item, way); });
    };
    addItem("2倍サイコロ: ", ItemService::doubleDice);
    addItem("ポコ丸のおでん: ", ItemService::oden);
}

// ---- Videos and gifts ----

static void initAdMobVideo() {
    game()->getAdSvc()->setIsInitializedAdMobRewardedVideo(true);
    NativeExt::AdNativeBridge::initAdMobVideo();
}

void DebugPages::setVideoAdDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.toggle("Adstir動画広告読み込み失敗フラグ: ", debug().adstirVideoLoadFailure);
    page.toggle(
        "AdMob動画広告読み込み失敗フラグ: ", [] { return debug().admobVideoLoadFailure; },
        [](bool on) {
            debug().admobVideoLoadFailure = on;
            initAdMobVideo();
        });
    page.toggle("動画視聴ボタン空押しモード: ", debug().videoButtonEmptyPushMode);
    page.adjust("Adstir動画広告失敗回数: ", number(player().failed_adstir_video_count), [](int way) {
        player().failed_adstir_video_count += way;
        if (game()->getAdSvc()->shouldInitializeAdMobRewardedVideo()) initAdMobVideo();
    });
    const CommonParamEntity& limits = game()->getCommonParam();
    page.show("AdMob切り替えに必要な失敗回数(iOS): " + to_string(limits.failed_adstir_video_max_count_ios));
    page.show("AdMob切り替えに必要な失敗回数(Android): " + to_string(limits.failed_adstir_video_max_count_android));
}

void DebugPages::setGiftBoxDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& gift : allRows<PlayerGiftBoxEntity>())
        page.show("種類: " + gift.type + ", id: " + to_string(gift.param_1) + ", 量: " + to_string(gift.amount) +
                  ",\n付与" + PWUtils::TimeUtil::getJstDate(gift.created_at) + ", \n受取: " + gift.received_date);
}
