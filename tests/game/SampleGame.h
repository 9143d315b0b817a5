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

// The sample game after its logo, with a new player: all master data is imported, and no server answers.
class SampleGame : public GameTest {
protected:
    SampleGame() {
        importMasterData();
        start();
        Transaction together;  // opens the file once for all of this
        const auto versions = *rowById<VersionInfoEntity>(1);
        for (auto& archive : versionedMasterArchives()) player().*archive.stored = versions.*archive.wanted;
        // No login bonus is due; otherwise every move would lead through its screen.
        constexpr long never = 99'999'999'999;
        for (const auto& bonus : allRows<ExtraLoginBonusEntity>())
            PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->addRecord(bonus.id);
        game()->_playerEntity->next_login_bonus_earned_at = never;
        game()->savePlayerData();
        // And no news pop up over the boards and the shop.
        for (const AnnounceDTO& news : game()->getAnnounceSvc()->getAnnounceInfoList())
            if (news.is_startup_popup) game()->getAnnounceSvc()->setWatched(news.id, true);
        together.commit();
    }
    ~SampleGame() override {
        engine::replaceScene(engine::make<engine::Scene>());
        engine::step(0);
        engine::step(0);
        GameManager::destroy();
        SceneManager::destroy();
    }

    // As after a restart of the app: everything comes back from the database.
    void start() {
        GameManager::destroy();
        EXPECT_TRUE(game()->init());
        common()->onGetServerTime(true, 0);
    }
    // Changes the sample's master data with an SQL UPDATE.
    template <class Row> static void change(const std::string& set, const std::string& where) {
        SqliteDAOTmpl<Row>::getInstance()->updateBySentence(set, where);
        SqliteDAOTmpl<Row>::getInstance()->createCache();
    }

private:
    // The import takes longer than many a test. Its database is kept in the build folder, for all tests until the next
    // build.
    static void importMasterData() {
        const std::string master = "../content/master/", imported = "../content/imported.db";
        if (isNewest(imported, master)) {
            std::filesystem::copy_file(imported, databasePath());
            return;
        }
        createPlayerTables();  // the player's record gets the versions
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
