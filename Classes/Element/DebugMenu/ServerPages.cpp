// Debug pages for coins, the display, and moving the player's data.
#include "Csb/Common/Game/BusyScreen.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Service/Game/Cheats.h"
#include "Service/Game/DebugService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerService.h"
#include "engine/platform/Application.h"
#include "engine/platform/System.h"
#include "engine/scene/Scene.h"

using namespace engine;
using std::to_string;

// ---- Coins ----

using ShowAnswer = std::function<void(const std::string& answer)>;

// `send` passes on the server's answer, which then replaces `placeholder`.
static void addRequest(DebugPage& page, const std::string& title, const std::string& placeholder,
                       std::function<void(ShowAnswer)> send) {
    DebugListItem* item = page.addText(title, /*color=*/{}, [placeholder] { return placeholder; });
    item->onTap([item, send = std::move(send)] {
        send(whileAlive(item, [item](const std::string& answer) { item->setValue(answer); }));
    });
}

static std::string coinText(int count) { return to_string(count) + "個"; }

// Counts as a request of the shop in the server's statistics.
static void countCoins(ShowAnswer show) {
    api()->getCoinAmountInfo(
        StageId::Shop, [show](int paid, int free) { show(coinText(paid) + "(仮想), " + coinText(free) + "(無料)"); });
}

// Makes a real payment in the phone's store, for a made-up pack of coins.
static void buyCoins(ShowAnswer show) {
    VirtualCoinEntity pack;
    pack.type = 5;  // chooses the store's product
    pack.amount = 500;
    pack.bonus = 300;
    pack.price = 2400;
    api()->execPurchasing(pack, [show](Outcome outcome) {
        if (outcome != Outcome::Done) return;
        api()->getCoinAmountInfo(StageId::Shop, [show](int paid, int) { show(coinText(paid)); });
    });
}

static void addEarning(DebugPage& page, int amount) {
    addRequest(page, "無料通貨を" + to_string(amount) + "個獲得", "---個", [amount](ShowAnswer show) {
        // "0" is the reason for the gift, for the server's records.
        api()->requestEarnFreeCoin(amount, "0", [show](int free) { show(coinText(free)); });
    });
}

// The coins are really spent, but buy nothing.
static void addSpending(DebugPage& page, int amount, bool isPaid) {
    const std::string title = (isPaid ? "有償通貨を" : "無料通貨を") + to_string(amount) + "個消費";
    addRequest(page, title, "---個", [=](ShowAnswer show) {
        constexpr int testItem = 9999, itemCount = 1;
        const int paidAmount = isPaid ? amount : 0, freeAmount = isPaid ? 0 : amount;
        // The server answers how many coins of each kind are left.
        api()->requestConsumeCoin(paidAmount, freeAmount, testItem, itemCount, /*yields=*/{},
                                  [=](int paid, int free) { show(coinText(isPaid ? paid : free)); });
    });
}

// For testing the player's coins, which the server keeps. Each entry sends one request: to count, buy, earn or spend
// coins. The titles call paid coins 仮想通貨 ("virtual currency") or 有償通貨, and free coins 無料通貨.
void DebugPages::setApiList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    addRequest(page, "仮想通貨/無料通貨数取得", "---個(仮想), ---個(無料)", countCoins);
    addRequest(page, "仮想通貨購入", "---個", buyCoins);
    for (int amount : {100, 10, 1}) addEarning(page, amount);
    for (int amount : {100, 10, 1}) addSpending(page, amount, /*isPaid=*/false);
    for (int amount : {100, 10, 1}) addSpending(page, amount, /*isPaid=*/true);
}

// ---- What is displayed ----

static void setViewEnabled(DebugService::Switch which, bool on) {
    using enum DebugService::Switch;
    DebugService::setEnabled(which, on);
    if (which == Fps) setShowingStatistics(on);
    if (which == Banner && on) NativeExt::AdNativeBridge::startAdstirBanner();
    if (which == Banner && !on) NativeExt::AdNativeBridge::stopAdstirBanner();
}

// Shows or hides the frame rate, the debug buttons of each screen, and the ads. At present, only the frame rate, the
// board's debug buttons and the banner obey their switches.
void DebugPages::setDebugViewList(DebugMenu& menu) {
    using enum DebugService::Switch;
    DebugPage& page = *menu.addListPage();
    static constexpr struct {
        const char* title;
        DebugService::Switch which;
    } entries[] = {
        {"FPS表示設定（再起動後も有効）: ", Fps},
        {"すごろくデバックメニュー表示\n（再起動後も有効）: ", SugorokuMenu},
        {"お部屋デバックメニュー表示\n（再起動後も有効）: ", RoomMenu},
        {"スロットデバックメニュー表示\n（再起動後も有効）: ", SlotMenu},
        {"ショップデバックメニュー表示\n（再起動後も有効）: ", ShopMenu},
        {"サイコロバトルデバックメニュー表示\n（再起動後も有効）: ", DiceBattleMenu},
        {"バナー表示（再起動後も有効）: ", Banner},
        {"ガチャバナー表示（再起動後も有効）: ", GachaBanner},
        {"インステ表示（再起動後も有効）: ", Interstitial},
        {"スロットのインフィード表示（再起動後も有効）: ", SlotInfeed},
    };
    for (auto [title, which] : entries)
        page.addSwitch(
            title, [which] { return DebugService::isEnabled(which); }, [which](bool on) { setViewEnabled(which, on); });
}

// ---- The player's data between devices ----

using Result = DataMigrationService::Result;

static void showUploadResult(Result result, const std::string& id) {
    if (result == Result::Success)
        showMessageBox("UL成功しました\n" + id, "UL成功");
    else
        showMessageBox("処理に失敗しました", "UL失敗");
}

// Sends this device's save to the support team. `isPlain`: not encrypted.
static void sendDatabase(DebugMenu& menu, bool isPlain) {
    auto busy = BusyScreen::cover(menu.scene());
    auto onUploaded = [busy](Result result, const std::string& id) {
        busy->end();
        showUploadResult(result, id);
    };
    DataMigrationService::getInstance()->generateMigraionIdForReserch(onUploaded, isPlain);  // uploads the save
}

// To examine a player's problem, a developer loads this player's save, which replaces the one on this device. The save
// is on the server: in the folder `target`, under this name.
static void replaceData(DebugMenu& menu, DataMigrationService::Target target, const std::string& name) {
    auto busy = BusyScreen::cover(menu.scene());
    auto onAnswer = [&menu, busy](Result result) {
        busy->end();
        menu.hideEditBox();
        if (result != Result::Success) return showMessageBox("処理に失敗しました", "引き継ぎ実行 失敗");
        DebugPages::restartGame(menu);
    };
    DataMigrationService::getInstance()->migrateForResearch(name, target, whileAlive(&menu, onAnswer));
}

// `suffix` follows the typed id: "_bk" chooses a backup.
static void migrate(DebugMenu& menu, DataMigrationService::Target target, const std::string& suffix) {
    menu.showEditBox([&menu, target, suffix](const std::string& id) {
        if (!id.empty()) replaceData(menu, target, id + suffix);
    });
}

// To look into a player's problem: sends this device's save to the support team, or replaces it by that of a player.
void DebugPages::setDebugMigrateList(DebugMenu& menu) {
    using enum DataMigrationService::Target;
    DebugPage& page = *menu.addListPage();
    page.addConfirmedAction("cs/stg/1のbucketにdb送信", "cs/stg/1のbucketにdb送信しますか？\n",
                            [&menu] { sendDatabase(menu, /*isPlain=*/false); });
    page.addConfirmedAction("cs/stg/1のbucketにdb送信（復号化）", "cs/stg/1のbucketに復号化してdb送信しますか？\n",
                            [&menu] { sendDatabase(menu, /*isPlain=*/true); });
    // Where the new save comes from. STG: from tests, PRD: from players. A developer types the save's id, to which
    // `suffix` is added.
    static constexpr struct {
        const char* name;
        DataMigrationService::Target target;
        const char* suffix = "";
    } sources[] = {
        {"STG", MigrationStaging},
        {"PRD", Migration},
        {"お問い合わせ:STG", SupportStaging},
        {"お問い合わせ:PRD", Support},
        // Regular backups by present and by older versions of the game.
        {"backup:STG", RegularStaging},
        {"backup:PRD", Regular},
        {"backup(old):STG", BackupStaging},
        {"backup(old):PRD", Backup},
        // The device's own backup, which was sent to the support team together with the save.
        {"お問い合わせ_bk:STG", SupportStaging, "_bk"},
        {"お問い合わせ_bk:PRD", Support, "_bk"},
    };
    for (const auto& source : sources) {
        const std::string name = std::string("（") + source.name + "）";
        page.addConfirmedAction("引き継ぎ実行" + name, "引き継ぎ実行しますか？" + name,
                                [&menu, source] { migrate(menu, source.target, source.suffix); });
    }
}

// 引き継ぎID: the id for a move to another phone.
void DebugPages::setMigrateList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addText("引き継ぎID：", /*color=*/{}, [] {
        const std::string& id = game()->_playerDataMigrationEntity->migration_id;
        const bool hasNone = id == "0";
        return hasNone ? "" : id;
    });
    page.addConfirmedAction("引き継ぎ情報リセット", "引き継ぎ情報をリセットしますか？", Cheats::resetMigration);
    page.addSwitch("引継ぎ実行時にキャラ撮影画像レコードをクリア\n(defaul=ON): ", debug().clearCapturePhotosOnMigrate);
}
