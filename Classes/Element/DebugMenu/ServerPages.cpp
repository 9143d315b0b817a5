// Debug pages for the server's coins, the display switches, and the player's data as a whole.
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

// Adds an entry that sends a request to the server at a tap. The entry shows `placeholder` and, when the server has
// answered, the answer. `send` is called at the tap. It has to send the request, and to call the given function with
// the answer.
static void addRequest(DebugPage& page, const std::string& title, const std::string& placeholder,
                       std::function<void(ShowAnswer)> send) {
    auto shownText = std::make_shared<std::string>(placeholder);
    DebugListItem* item =
        page.addAction(title, [shownText] { return *shownText; }, {});  // onTap() below sets the action
    auto showAnswer = [item, shownText](const std::string& answer) {
        *shownText = answer;
        item->refresh();
    };
    // The developer may have left the page when the answer comes. whileAlive() then ignores it.
    item->onTap([item, showAnswer, send = std::move(send)] { send(whileAlive(item, showAnswer)); });
}

// Lists requests about the player's coins: to count them, to buy a pack, and to earn or spend some. The server counts
// the coins that the player has paid for apart from free ones.
void DebugPages::setApiList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    ServerService* server = api();
    auto coins = [](int count) { return to_string(count) + "個"; };

    addRequest(page, "仮想通貨/無料通貨数取得", "---個(仮想), ---個(無料)", [=](ShowAnswer show) {
        auto showBoth = [=](int paid, int free) { show(coins(paid) + "(仮想), " + coins(free) + "(無料)"); };
        server->getCoinAmountInfo(StageId::Shop, showBoth);
    });
    addRequest(page, "仮想通貨購入", "---個", [=](ShowAnswer show) {
        VirtualCoinEntity pack;
        pack.type = 5;
        pack.amount = 500;
        pack.bonus = 300;
        pack.price = 2400;
        auto showPaidCoins = [=](int paid, int) { show(coins(paid)); };
        auto onPurchased = [=](Outcome outcome) {
            if (outcome == Outcome::Done) server->getCoinAmountInfo(StageId::Shop, showPaidCoins);
        };
        server->execPurchasing(pack, onPurchased);
    });
    for (int amount : {100, 10, 1}) {
        addRequest(page, "無料通貨を" + to_string(amount) + "個獲得", "---個", [=](ShowAnswer show) {
            auto showFreeCoins = [=](int free) { show(coins(free)); };
            server->requestEarnFreeCoin(amount, "0", showFreeCoins);
        });
    }
    constexpr int noCoins = 0, testItem = 9999, itemCount = 1;
    for (int amount : {100, 10, 1}) {
        addRequest(page, "無料通貨を" + to_string(amount) + "個消費", "---個", [=](ShowAnswer show) {
            auto showFreeCoins = [=](int, int free) { show(coins(free)); };
            server->requestConsumeCoin(/*paid=*/noCoins, /*free=*/amount, testItem, itemCount, /*yields=*/{},
                                       showFreeCoins);
        });
    }
    for (int amount : {100, 10, 1}) {
        addRequest(page, "有償通貨を" + to_string(amount) + "個消費", "---個", [=](ShowAnswer show) {
            auto showPaidCoins = [=](int paid, int) { show(coins(paid)); };
            server->requestConsumeCoin(/*paid=*/amount, /*free=*/noCoins, testItem, itemCount, /*yields=*/{},
                                       showPaidCoins);
        });
    }
}

// ---- What is displayed ----

// Opens the page that shows or hides the debug buttons of each screen, the ads, and the number of frames per second.
// These settings are stored.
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
    for (auto [title, which] : entries) {
        auto change = [which](bool on) {
            DebugService::setEnabled(which, on);
            if (which == Fps) setShowingStatistics(on);
            if (which == Banner && on) NativeExt::AdNativeBridge::startAdstirBanner();
            if (which == Banner && !on) NativeExt::AdNativeBridge::stopAdstirBanner();
        };
        page.addSwitch(title, [which] { return DebugService::isEnabled(which); }, change);
    }
}

// ---- The player's data between devices ----

using Result = DataMigrationService::Result;

// Uploads this device's data for the support team. With `isPlain`, the copy is not encrypted.
static void sendDatabase(DebugMenu& menu, bool isPlain) {
    auto onAnswer = [busy = BusyScreen::cover(menu.scene())](Result result, const std::string& id) {
        busy->end();
        if (result == Result::Success)
            showMessageBox("UL成功しました\n" + id, "UL成功");
        else
            showMessageBox("処理に失敗しました", "UL失敗");
    };
    DataMigrationService::getInstance()->generateMigraionIdForReserch(onAnswer, isPlain);  // uploads the data
}

// Asks for an id. The data that the server has stored under this id then replaces the player's own, and the game
// restarts. `target` is the kind of data. `suffix` is added to the id: "_bk" chooses a backup.
static void migrate(DebugMenu& menu, DataMigrationService::Target target, const std::string& suffix) {
    menu.showEditBox([&menu, target, suffix](const std::string& id) {
        if (id.empty()) return;
        auto answered = [&menu, busy = BusyScreen::cover(menu.scene())](Result result) {
            busy->end();
            menu.hideEditBox();
            if (result != Result::Success) return showMessageBox("処理に失敗しました", "引き継ぎ実行 失敗");
            DebugPages::restartGame(menu);
        };
        DataMigrationService::getInstance()->migrateForResearch(id + suffix, target, whileAlive(&menu, answered));
    });
}

// Uploads the data of this device for the support team, or replaces it by another player's. The server has the data of
// players who have moved to another phone or have written to the support team, and regular backups. Each kind of data
// exists for tests ("STG", staging) and for the players ("PRD", production).
void DebugPages::setDebugMigrateList(DebugMenu& menu) {
    using enum DataMigrationService::Target;
    DebugPage& page = *menu.addListPage();
    page.addConfirmedAction("cs/stg/1のbucketにdb送信", "cs/stg/1のbucketにdb送信しますか？\n",
                            [&menu] { sendDatabase(menu, /*isPlain=*/false); });
    page.addConfirmedAction("cs/stg/1のbucketにdb送信（復号化）", "cs/stg/1のbucketに復号化してdb送信しますか？\n",
                            [&menu] { sendDatabase(menu, /*isPlain=*/true); });
    static constexpr struct {
        const char* name;
        DataMigrationService::Target target;
        const char* suffix = "";  // "_bk": the backup that was sent to the support team together with the data
    } sources[] = {
        {"STG", MigrationStaging},
        {"PRD", Migration},
        {"お問い合わせ:STG", SupportStaging},
        {"お問い合わせ:PRD", Support},
        {"backup:STG", RegularStaging},
        {"backup:PRD", Regular},
        {"backup(old):STG", BackupStaging},
        {"backup(old):PRD", Backup},
        {"お問い合わせ_bk:STG", SupportStaging, "_bk"},
        {"お問い合わせ_bk:PRD", Support, "_bk"},
    };
    for (const auto& source : sources) {
        const std::string name = std::string("（") + source.name + "）";
        page.addConfirmedAction("引き継ぎ実行" + name, "引き継ぎ実行しますか？" + name,
                                [&menu, source] { migrate(menu, source.target, source.suffix); });
    }
}

// Opens the page about the id with which the player moves to another phone.
void DebugPages::setMigrateList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addText("引き継ぎID：", {}, [] {
        const std::string& id = game()->_playerDataMigrationEntity->migration_id;
        const bool hasNone = id == "0";
        return hasNone ? "" : id;
    });
    page.addConfirmedAction("引き継ぎ情報リセット", "引き継ぎ情報をリセットしますか？", Cheats::resetMigration);
    page.addSwitch("引継ぎ実行時にキャラ撮影画像レコードをクリア\n(defaul=ON): ", debug().clearCapturePhotosOnMigrate);
}
