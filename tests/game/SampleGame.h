#pragma once
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DatabaseFixture.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Login/ExtraLoginBonusEntity.h"
#include "DataModel/Login/PlayerExtraLoginBonusEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/Game/CommonService.h"
#include "Service/News/AnnounceService.h"
#include "Utils/MasterDataArchive.h"
#include "Utils/ZutaUtils.h"
#include "engine/engine.h"

// The sample game after its logo, with a new player: all master data is imported, and no server answers.
class SampleGame : public DatabaseFixture {
protected:
    SampleGame() {
        engine::setAssetPath("../assets");
        engine::setSearchPaths({});
        ZutaUtils::Resource::addDefaultSearchPath("");
        engine::setHttpTransport([](const engine::HttpRequest&) { return engine::HttpResponse(); });
        createPlayerTables();
        for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type) {
            std::string url = masterArchiveUrl(kMasterType(type));
            auto archive = engine::readPlainFile("../content/master" + url.substr(url.rfind('/')));
            EXPECT_TRUE(archive && parseMasterData(kMasterType(type), *archive)) << url;
        }
        start();
        // No login bonus is due; otherwise every move would lead through its screen.
        constexpr long never = 99'999'999'999;
        for (const auto& bonus : allRows<ExtraLoginBonusEntity>())
            PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->addRecord(bonus.id);
        game()->_playerEntity->next_login_bonus_earned_at = never;
        game()->savePlayerData();
        // And no news pop up over the boards and the shop.
        for (const AnnounceDTO& news : game()->getAnnounceSvc()->getAnnounceInfoList())
            if (news.is_startup_popup) game()->getAnnounceSvc()->setWatched(news.id, true);
    }
    ~SampleGame() override {
        engine::replaceScene(engine::make<engine::Scene>());
        engine::step(0);
        engine::step(0);
        GameManager::destroy();
        SceneManager::destroy();
        engine::setHttpTransport(nullptr);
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
};
