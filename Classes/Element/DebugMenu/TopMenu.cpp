// The first page of the debug menu, and the actions that need no page of their own.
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

// What the fortune slips ("omikuji") say that the debug menu opens: great, middle or small luck.
static std::string fortuneName() {
    using enum OmikujiService::OmikujiType;
    switch (debug().omikujiType) {
    case Great: return "大吉";
    case Middle: return "中吉";
    default: return "小吉";
    }
}

// Called at each tap on the entry: great luck is followed by middle luck, then small luck, then great luck again.
static void changeFortune() {
    using enum OmikujiService::OmikujiType;
    auto& fortune = debug().omikujiType;
    switch (fortune) {
    case Great: fortune = Middle; break;
    case Middle: fortune = Small; break;
    default: fortune = Great; break;
    }
}

// Adds an entry that switches between the server's clock and the clock of the device. The developer has to confirm, as
// the switch only has an effect when the app is opened again.
static void addServerTimeSwitch(DebugPage& page) {
    using enum DebugService::Switch;
    auto isOn = [] { return DebugService::isEnabled(ValidateServerTime); };
    page.addAction(
        "サーバー時刻との同期（再起動後も有効）: ", [=] { return isOn() ? "ON" : "OFF"; },
        [&page, isOn] {
            const std::string newState =
                isOn() ? "サーバー時刻との同期OFF\n（端末時刻設定に依存）" : "サーバー時刻との同期ON";
            page.confirmAndRun(newState + "\nに変更しますか？\n\n設定変更後は\nアプリキルから再起動、\n"
                                          "もしくは一度バックグラウンドに遷移してから復帰させて下さい",
                               [isOn] { DebugService::setEnabled(ValidateServerTime, !isOn()); });
        });
}

// ---- The page ----

// Opens the first page of the debug menu. Most of its entries open a further page.
void DebugPages::setTopMenu(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto open = [&](const char* title, void (*openPage)(DebugMenu&)) {  // adds an entry that opens a page
        page.addAction(title, [&menu, openPage] { openPage(menu); });
    };
    using enum TransitionPW::Type;  // White and Question, the animations between two screens

    page.addAction("設定画面へ遷移", [&menu] { moveTo(menu, SceneStackInfo(SceneType::Setting)); });
    open("プレーヤー情報", setPlayerInfoTopMenu);
    page.addAction("目的地 : ", [] { return sugoroku()->getDestName(); }, Cheats::setNextDestination);
    page.addSwitch("全キャラ着替え解放: ", debug().allClothesReleased);
    page.addConfirmedAction("シェアインセンティブ回復", "シェアインセンティブ回復しますか？\n",
                            Cheats::recoverShareIncentive);
    open("ログボデバッグ", setLoginBonusDebugList);
    open("お部屋デバッグ", setRoomDebugList);
    open("ショップデバッグ", setShopDebugList);
    open("サイコロデバッグ", setDiceDebugList);
    open("アイテムデバッグ", setItemDebugList);
    open("動画広告デバッグ", setVideoAdDebugList);
    open("すごろくデバッグ", setSugorokuDebugList);
    open("イベントデバッグ", setEventDebugList);
    open("カジノデバッグ", setCasinoDebugList);
    open("アルバムデバッグ", setAlbumDebugList);
    open("ギフトBOX履歴", setGiftBoxDebugList);
    page.addAction("描画モード : ", qualityName, SettingService::switchQuality);
    page.addConfirmedAction("クイズDemo", "クイズ画面DemoPlayしますか？\nクイズが終わるとすごろく画面に戻ります\n",
                            [&menu] { moveTo(menu, SceneStackInfo(SceneType::Quize, Question)); });
    page.addConfirmedAction("カジノDemo", "カジノ画面DemoPlayしますか？\n",
                            [&menu] { moveTo(menu, scenes()->getSceneStackInfoInMoveToCasino(White)); });
    open("キャラストーリー", setCharaStoryList);
    open("ゴールストーリー", setGoalStoryList);
    open("クイズストーリー", setQuizStoryList);
    open("コラボストーリー", setCollaboStoryList);
    open("限定ストーリー", setLimitedStoryList);
    page.addAction("おみくじの種類 : ", fortuneName, changeFortune);
    open("おみくじストーリー", setOmikujiStoryList);
    open("イベントストーリー", setEventStoryList);
    open("キャラ挙動確認ストーリー", playCharaAnimConfirmStory);
    open("キャラ動画確認ストーリー", playCharaMovieConfirmStory);
    open("仮想通貨/無料通貨関係の処理", setApiList);
    open("マスタ確認", setMasterCheckList);
    open("デバッグ用引き継ぎ機能", setDebugMigrateList);
    open("引き継ぎデバッグ", setMigrateList);
    addServerTimeSwitch(page);
    page.addSwitch("自動キャッシュクリア: ", debug().autoCacheClear);
    page.addAction("プレイヤーイベント情報", [&menu] {
        menu.addListPage()->addAction("player_event", [&menu] { setPlayerEventInfoList(menu); });
    });
    page.addConfirmedAction("チュートリアルSkip",
                            "チュートリアルSkipしますか？\n\n※お部屋チュートリアル以降は\n使用しないでください",
                            [&menu] {
                                Cheats::skipTutorial();
                                restartGame(menu);
                            });
    open("デバック表示設定", setDebugViewList);
    const std::string kept = "\nサーバー時刻同期設定等のデバッグ用設定は継続します";
    page.addConfirmedAction("イベントデータリセット", "イベントデータをリセットしますか？" + kept, [&menu] {
        Cheats::resetEventData();
        restartGame(menu);
    });
    page.addConfirmedAction("全データリセット",
                            "全データをリセットしますか？\n新規インストール直後の状態になります" + kept, [&menu] {
                                Cheats::resetAllData();
                                restartGame(menu);
                            });
}
