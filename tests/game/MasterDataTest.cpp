#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include "DataModel/DatabaseFixture.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "Settings.h"
#include "Utils/MasterDataArchive.h"

class MasterDataTest : public DatabaseFixture {
protected:
    // Imports an archive from the build folder, as if the server had sent it.
    static bool import(kMasterType type) {
        const std::string url = masterArchiveUrl(type);
        auto archive = engine::readPlainFile("../content/master" + url.substr(url.rfind('/')));
        return archive && parseMasterData(type, *archive);
    }
};

TEST_F(MasterDataTest, TheGameImportsTheArchivesThatTheBuildMakes) {
    engine::setAssetPath("../assets");
    createPlayerTables();
    for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type)
        EXPECT_TRUE(import(static_cast<kMasterType>(type))) << type;
    ASSERT_TRUE(cacheMasterData());

    CharaEntity rabbit;
    ASSERT_TRUE(SqliteDAOTmpl<CharaEntity>::getInstance()->getEntityDataById(6, rabbit));
    EXPECT_THAT(rabbit.description, HasSubstr("\n"));

    const auto versions = *rowById<VersionInfoEntity>(1);
    const auto player = *rowById<PlayerEntity>(1);
    for (const MasterArchive& archive : versionedMasterArchives()) {
        EXPECT_GT(versions.*archive.latest, 0) << archive.name;
        EXPECT_EQ(versions.*archive.latest, player.*archive.installed)
            << "stored with the tables, not with the next save";
    }

    SqliteDAOTmpl<VersionInfoEntity>::getInstance()->deleteAll();
    db::holdWritesWhile([] { return true; });  // as while the party walks
    EXPECT_TRUE(import(kMasterType::Version));
    EXPECT_TRUE(rowById<VersionInfoEntity>(1));
    db::undoHeldWrites();
}

TEST_F(MasterDataTest, TheLogNamesTheTableThatMakesAnArchiveUnusable) {
    std::string log;
    engine::setLogListener([&](engine::LogLevel, const std::string& line) { log = line; });
    const auto import = [](std::string tables) {
        std::string json = R"({"gameMaster":{)" + tables + "}}";
        for (char& byte : json) byte = static_cast<char>(byte ^ settings().masterScrambleByte);
        return parseMasterData(kMasterType::Version, engine::writeZip({{"version.json", {json.begin(), json.end()}}}));
    };
    const std::string columns = R"({"num":1,"key_0":"id"},{"num":1,"key_0":"INTEGER PRIMARY KEY NOT NULL"})";
    EXPECT_TRUE(import(R"("version_info":[)" + columns + R"(,{"key_0":1}])")) << log;
    for (const std::string& rows :
         {R"("version_info":[)" + columns + R"(,{"key_1":1}])",              // no value for the column
          R"("version_info":[)" + columns + R"(,{"key_0":[]}])",             // the id is no number
          R"("version_info":[)" + columns + R"(,{"key_0":1},{"key_0":1}])",  // the same id twice
          std::string(R"("version_info":5)"), std::string(R"("other":[])")}) {
        log.clear();
        EXPECT_FALSE(import(rows)) << rows;
        EXPECT_THAT(log, HasSubstr("version_info")) << rows;
    }
    EXPECT_FALSE(parseMasterData(kMasterType::Room, {1, 2, 3}));
    EXPECT_THAT(log, HasSubstr("/room.json.encrypted.zip cannot be used: it is no zip file"));
}
