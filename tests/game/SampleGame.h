#pragma once
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Login/ExtraLoginBonusEntity.h"
#include "DataModel/Login/PlayerExtraLoginBonusEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "GameTest.h"
#include "Service/Game/CommonService.h"
#include "Service/News/AnnounceService.h"
#include "Utils/MasterDataArchive.h"
#include <algorithm>
#include <filesystem>

// A new player in a game with all its master data, ready as after the logo screen. No server answers, unless the test
// has a SampleServer.
class SampleGame : public GameTest {
protected:
    SampleGame() {
        importMasterData();
        start();
        Transaction transaction;  // saves time: opens the file only once
        const auto versions = *rowById<VersionInfoEntity>(1);
        for (auto& archive : versionedMasterArchives()) player().*archive.installed = versions.*archive.latest;
        // A login bonus that is due would come before each change of screens.
        constexpr long never = 99'999'999'999;
        for (const auto& bonus : allRows<ExtraLoginBonusEntity>())
            PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->addRecord(bonus.id);
        game()->_playerEntity->next_login_bonus_earned_at = never;
        game()->savePlayerData();
        // Unread news would open over the boards and the shop.
        for (const AnnounceDTO& news : game()->getAnnounceSvc()->getAnnounceInfoList())
            if (news.is_startup_popup) game()->getAnnounceSvc()->setWatched(news.id, true);
        transaction.commit();
    }
    ~SampleGame() override {
        engine::replaceScene(engine::make<engine::Scene>());
        engine::step(0);
        engine::step(0);
        GameManager::destroy();
        SceneManager::destroy();
    }

    // Also restarts the game, which reads all data from the database again.
    void start() {
        GameManager::destroy();
        EXPECT_TRUE(game()->init());
        common()->onGetServerTime(/*isKnown=*/true, 0);
    }
    template <class Row> static void changeRows(const std::string& set, const std::string& where) {
        SqliteDAOTmpl<Row>::getInstance()->updateBySentence(set, where);
        SqliteDAOTmpl<Row>::getInstance()->createCache();
    }

private:
    // The import takes longer than many tests. So the first test after a build stores the imported database in the
    // build folder, and later ones copy it.
    static void importMasterData() {
        const std::string master = "../content/master/", imported = "../content/imported.db";
        if (isNewest(imported, master)) {
            std::filesystem::copy_file(imported, databasePath());
            return;
        }
        createPlayerTables();  // the import stores its versions in the player's record
        for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type) {
            std::string url = masterArchiveUrl(kMasterType(type));
            auto archive = engine::readPlainFile(master + url.substr(url.rfind('/') + 1));
            EXPECT_TRUE(archive && parseMasterData(kMasterType(type), *archive)) << url;
        }
        for (db::Table* table : playerTables()) table->dropTable();  // each test has a new player
        engine::writeFile(imported, readDatabase().value());
    }
    static bool isNewest(const std::string& imported, const std::string& master) {
        std::error_code missing;
        const auto time = std::filesystem::last_write_time(imported, missing);
        if (missing || time < std::filesystem::last_write_time("../Classes/libgame.so")) return false;
        return std::ranges::all_of(std::filesystem::directory_iterator(master),
                                   [time](auto& archive) { return archive.last_write_time() < time; });
    }
};
