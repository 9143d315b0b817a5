// The debug menu's first page, and actions that need no page of their own.
#include "DataModel/Game/PlayerEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/Cheats.h"
#include "Service/Game/DebugService.h"
#include "Service/Game/SettingService.h"
#include "engine/platform/Application.h"

using namespace engine;

void DebugPages::moveTo(DebugMenu& menu, const SceneStackInfo& entry) { menu.onMove(entry); }
void DebugPages::restartGame(DebugMenu& menu) { menu.onRestartGame(); }

// ---- Values that cycle on each tap ----

static std::string qualityName() {
    static constexpr const char* names[] = {"MIDDLE", "LOW", ""};
    return names[static_cast<int>(player().quality)];
}

// What fortune slips say when opened from this menu.
static std::string fortuneName() {
    using enum OmikujiService::OmikujiType;
    switch (debug().omikujiType) {
    case Great: return "大吉";
    case Middle: return "中吉";
    default: return "小吉";
    }
}

static void changeFortune() {
    using enum OmikujiService::OmikujiType;
    auto& fortune = debug().omikujiType;
    switch (fortune) {
    case Great: fortune = Middle; break;
    case Middle: fortune = Small; break;
    default: fortune = Great; break;
    }
}

// Offers the server's clock or the device's, from the next start on. At present, the game ignores this choice.
static void switchServerTime(DebugPage& page) {
    using enum DebugService::Switch;
    const bool isOn = DebugService::isEnabled(ValidateServerTime);
    const std::string newState = isOn ? "サーバー時刻との同期OFF\n（端末時刻設定に依存）" : "サーバー時刻との同期ON";
    page.confirmAndRun(newState + "\nに変更しますか？\n\n設定変更後は\nアプリキルから再起動、\n"
                                  "もしくは一度バックグラウンドに遷移してから復帰させて下さい",
                       [isOn] { DebugService::setEnabled(ValidateServerTime, !isOn); });
}

// ---- The page ----

namespace DebugPages {

static void addPage(DebugPage& page, const char* title, void (*openPage)(DebugMenu&)) {
    page.addAction(title, [&menu = page.menu(), openPage] { openPage(menu); });
}

static void addReset(DebugPage& page, const char* title, const std::string& question, void (*reset)()) {
    page.addConfirmedAction(title, question, [&menu = page.menu(), reset] {
        reset();
        restartGame(menu);
    });
}

static void addGameEntries(DebugPage& page) {
    DebugMenu& menu = page.menu();
    page.addAction("設定画面へ遷移", [&menu] { moveTo(menu, SceneStackInfo(SceneType::Setting)); });
    addPage(page, "プレーヤー情報", setPlayerInfoTopMenu);
    page.addAction("目的地 : ", [] { return sugoroku()->getDestName(); }, Cheats::setNextDestination);
    page.addSwitch("全キャラ着替え解放: ", debug().allClothesReleased);
    page.addConfirmedAction("シェアインセンティブ回復", "シェアインセンティブ回復しますか？\n",
                            Cheats::recoverShareIncentive);
    addPage(page, "ログボデバッグ", setLoginBonusDebugList);
    addPage(page, "お部屋デバッグ", setRoomDebugList);
    addPage(page, "ショップデバッグ", setShopDebugList);
    addPage(page, "サイコロデバッグ", setDiceDebugList);
    addPage(page, "アイテムデバッグ", setItemDebugList);
    addPage(page, "動画広告デバッグ", setVideoAdDebugList);
    addPage(page, "すごろくデバッグ", setSugorokuDebugList);
    addPage(page, "イベントデバッグ", setEventDebugList);
    addPage(page, "カジノデバッグ", setCasinoDebugList);
    addPage(page, "アルバムデバッグ", setAlbumDebugList);
    addPage(page, "ギフトBOX履歴", setGiftBoxDebugList);
    page.addAction("描画モード : ", qualityName, SettingService::switchQuality);
    page.addConfirmedAction("クイズDemo", "クイズ画面DemoPlayしますか？\nクイズが終わるとすごろく画面に戻ります\n",
                            [&menu] { moveTo(menu, SceneStackInfo(SceneType::Quize, TransitionPW::Type::Question)); });
    page.addConfirmedAction("カジノDemo", "カジノ画面DemoPlayしますか？\n", [&menu] {
        moveTo(menu, scenes()->getSceneStackInfoInMoveToCasino(TransitionPW::Type::White));
    });
}

static void addStoryEntries(DebugPage& page) {
    addPage(page, "キャラストーリー", setCharaStoryList);
    addPage(page, "ゴールストーリー", setGoalStoryList);
    addPage(page, "クイズストーリー", setQuizStoryList);
    addPage(page, "コラボストーリー", setCollaboStoryList);
    addPage(page, "限定ストーリー", setLimitedStoryList);
    page.addAction("おみくじの種類 : ", fortuneName, changeFortune);
    addPage(page, "おみくじストーリー", setOmikujiStoryList);
    addPage(page, "イベントストーリー", setEventStoryList);
    addPage(page, "キャラ挙動確認ストーリー", playCharaAnimConfirmStory);
    addPage(page, "キャラ動画確認ストーリー", playCharaMovieConfirmStory);
}

// The entries for the server, the master data, and the player's data as a whole. Each of the functions "set...List"
// opens a page.
static void addDataEntries(DebugPage& page) {
    addPage(page, "仮想通貨/無料通貨関係の処理", setApiList);      // coins, which the server keeps
    addPage(page, "マスタ確認", setMasterCheckList);               // looks for errors in the master data
    addPage(page, "デバッグ用引き継ぎ機能", setDebugMigrateList);  // sends this phone's data, or loads another player's
    addPage(page, "引き継ぎデバッグ", setMigrateList);             // shows or resets the id for a move to another phone
    // These two switches change nothing at present. The first one is to choose between the server's clock and the
    // phone's, the second one to clear caches automatically.
    page.addAction(
        "サーバー時刻との同期（再起動後も有効）: ",
        [] { return DebugService::isEnabled(DebugService::Switch::ValidateServerTime) ? "ON" : "OFF"; },
        [&page] { switchServerTime(page); });
    page.addSwitch("自動キャッシュクリア: ", debug().autoCacheClear);
    // A page of tables about events, so far only one.
    page.addAction("プレイヤーイベント情報", [&menu = page.menu()] {
        menu.addListPage()->addAction("player_event", [&menu] { setPlayerEventInfoList(menu); });
    });
}

void setTopMenu(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    addGameEntries(page);
    addStoryEntries(page);
    addDataEntries(page);
    addReset(page, "チュートリアルSkip",
             "チュートリアルSkipしますか？\n\n※お部屋チュートリアル以降は\n使用しないでください", Cheats::skipTutorial);
    addPage(page, "デバック表示設定", setDebugViewList);
    const std::string kept = "\nサーバー時刻同期設定等のデバッグ用設定は継続します";
    addReset(page, "イベントデータリセット", "イベントデータをリセットしますか？" + kept, Cheats::resetEventData);
    addReset(page, "全データリセット", "全データをリセットしますか？\n新規インストール直後の状態になります" + kept,
             Cheats::resetAllData);
}

}  // namespace DebugPages
