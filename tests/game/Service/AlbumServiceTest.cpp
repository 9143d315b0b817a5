#include "Service/Album/AlbumService.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Event/PlayerCollaboEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "GameFixture.h"
#include "Service/Album/ARService.h"
#include "Service/Room/FurnitureService.h"
#include "Utils/StringUtil.h"

class AlbumServiceTest : public GameFixture {
protected:
    AlbumService& album() { return *GameManager::getInstance()->getAlbumSvc(); }

    std::string takePhoto(CharaType chara, long second) {
        std::string file = std::to_string(second) + ".jpg";
        engine::writeFile(engine::writablePath() + file, file);
        EXPECT_TRUE(album().saveCaptureChara(1, chara, second, file));
        return file;
    }
    static bool hasFile(const std::string& file) { return engine::fileExists(engine::writablePath() + file); }

    std::vector<long> photosOf(CharaType chara) {
        std::vector<long> times;
        for (auto& photo : album().getCaptureCharaEntityList(chara)) times.push_back(photo.capturedAt);
        return times;
    }
};

TEST_F(AlbumServiceTest, AnyRowOfACostumeAndAnyStoryInItUnlocksTheCostume) {
    const struct {
        const char *type, *stories;
        bool isUnlocked;
    } cases[] = {{"", "", true},       {"G", "12-3", true}, {"G", "9-1,12-2", true},
                 {"G", "12-4", false}, {"G", "12", false},  {"G", "12-3-1", false},
                 {"G", "", false},     {"GS", "12", false}, {"no such kind", "12", false},
                 {"CO", "1", false},   {"CO", "5", true}};
    // Each costume has two rows: the one under test, and one that stays locked, in either order.
    for (int clothes = 1; auto& [type, stories, isUnlocked] : cases) {
        RowMap locked{{"chara_id", "7"}, {"clothes", std::to_string(clothes)}, {"unlock_story_type", "C"}},
            row{{"chara_id", "7"},
                {"clothes", std::to_string(clothes)},
                {"unlock_story_type", type},
                {"unlock_story_id", stories}};
        auto& rows = master["album_chara"];
        addAsset(PWUtils::StringUtil::format("npc_01_%03d.csb", clothes));
        clothes++ % 2 ? rows.insert(rows.end(), {locked, row}) : rows.insert(rows.end(), {row, locked});
    }
    master["album_chara"].push_back({{"chara_id", "7"}, {"clothes", "98"}, {"unlock_s_date", "2999/1/1"}});
    master["album_chara"].push_back({{"chara_id", "7"}, {"clothes", "99"}, {"unlock_story_type", "L"}, {"hide", "1"}});
    for (int id = 0; RowMap& row : master["album_chara"]) row["id"] = std::to_string(++id);
    startGame();
    PlayerGoalStoryEntity visit;
    visit.destination_id = 12;
    visit.reached_phase = 3;
    PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord(visit);
    PlayerDAO<PlayerCollaboEntity>::getInstance()->addRecord({.collabo_id = 5, .is_show_collabo_story = true});

    const auto costumes = album().getRealClothesList(7);
    ASSERT_EQ(costumes.size(), std::size(cases));
    for (std::size_t i = 0; i < costumes.size(); ++i)
        EXPECT_EQ(costumes[i].isUnlocked, cases[i].isUnlocked) << cases[i].type << " " << cases[i].stories;
}

TEST_F(AlbumServiceTest, NewestClothesComeFirstAndThoseThatVisitorsMayBringLast) {
    master["chara"] = {{{"id", "1"}, {"default_clothes_id", "1"}}};
    for (const char* id : {"11", "12", "13", "14", "15"}) master["clothes"].push_back({{"id", id}, {"chara_id", "1"}});
    master["furniture"] = {{{"id", "1"}, {"type", "1"}}, {{"id", "2"}, {"type", "2"}}};
    master["visit_chara"] = {{{"id", "1"}, {"furniture_id", "1"}, {"clothes_id", "13"}},
                             {{"id", "2"}, {"furniture_id", "2"}, {"clothes_id", "14"}}};
    auto* game = startGame();
    game->addPlayerClothes({11, 12}, /*isNew=*/true);
    auto list = [this] {
        std::vector<int> ids;
        for (auto& clothes : album().getColothesInfoList(CharaType::First))
            ids.push_back(clothes.isOwned ? clothes.id : -clothes.id);
        return ids;
    };
    EXPECT_THAT(list(), ElementsAre(12, 11, 1, -13));
    game->getFurnitureService()->purchase(2);
    EXPECT_THAT(list(), ElementsAre(12, 11, 1, -13, -14));
}

TEST_F(AlbumServiceTest, PhotosKeepTheirOrderWhenOneIsDeletedOrMoved) {
    startGame();
    takePhoto(CharaType::Second, 1'700'000'001);
    std::string middle = takePhoto(CharaType::Second, 1'700'000'002);
    std::string other = takePhoto(CharaType::Fifth, 1'700'000'003);
    takePhoto(CharaType::Second, 1'700'000'004);
    EXPECT_THAT(photosOf(CharaType::Second), ElementsAre(1'700'000'004, 1'700'000'002, 1'700'000'001));

    album().deleteCaptureChara(album().getCaptureCharaEntityList(CharaType::Second)[1]);
    EXPECT_FALSE(hasFile(middle));
    EXPECT_THAT(photosOf(CharaType::Second), ElementsAre(1'700'000'004, 1'700'000'001));

    engine::removeFile(engine::writablePath() + other);
    EXPECT_THAT(photosOf(CharaType::Fifth), IsEmpty());
    EXPECT_EQ(PlayerDAO<PlayerCaptureCharaEntity>::getInstance()->countAlldata(), 2);

    auto photos = album().getCaptureCharaEntityList(CharaType::Second);
    album().reorderCaptureCharaEntityList({photos[0].id, photos[0].id});
    EXPECT_THAT(photosOf(CharaType::Second), ElementsAre(1'700'000'004, 1'700'000'001));
    album().reorderCaptureCharaEntityList({photos[1].id, photos[0].id});
    EXPECT_THAT(photosOf(CharaType::Second), ElementsAre(1'700'000'001, 1'700'000'004));
}

// The game deletes the photos that its database names. In a damaged or manipulated backup, these can be other files.
TEST_F(AlbumServiceTest, OnlyPhotosAreEverDeleted) {
    startGame();
    PlayerCaptureCharaEntity row;
    row.chara_id = 1;
    for (const char* file : {"zuta.db", "../outside.jpg", "' OR 1 = 1 --"}) {
        row.filePath = file;
        engine::writeFile(engine::writablePath() + "../outside.jpg", std::string("x"));
        album().deleteCaptureChara(row);
    }
    EXPECT_TRUE(hasFile("../outside.jpg"));
    EXPECT_EQ(PlayerDAO<PlayerEntity>::getInstance()->countAlldata(), 1);
    engine::removeFile(engine::writablePath() + "../outside.jpg");
}

TEST_F(AlbumServiceTest, NoPhotoIsLostWhileTheDatabaseCannotBeRead) {
    auto* game = startGame();
    std::string photo = takePhoto(CharaType::First, 1'700'000'001);
    const std::string unused = "1700000009.jpg", noPhoto = "123.jpg";
    for (auto& file : {unused, noPhoto}) engine::writeFile(engine::writablePath() + file, file);
    game->_playerEntity->is_deleted_unused_capture_file = false;
    {
        OtherProgram other;
        ASSERT_EQ(other.run("BEGIN EXCLUSIVE"), SQLITE_OK);
        album().deleteUnusedCaptureFile();
        EXPECT_FALSE(album().saveCaptureChara(1, CharaType::First, 1'700'000'002, "1700000002.jpg"));
        EXPECT_TRUE(hasFile(photo) && hasFile(unused));
        other.run("ROLLBACK");
        takeErrors();
    }
    db::resumeSaving();  // as the next start does
    EXPECT_THAT(photosOf(CharaType::First), ElementsAre(1'700'000'001));
    album().deleteUnusedCaptureFile();
    EXPECT_TRUE(hasFile(photo) && hasFile(noPhoto));
    EXPECT_FALSE(hasFile(unused));
}

TEST(ARServiceTest, RemovingAFigureClosesTheGapAndASeventhReplacesTheLast) {
    ARService ar;
    auto add = [&ar](int clothes) {
        ARImageDTO image;
        image.type = ARImageDTO::Type::Chara;
        image.clothesId = clothes;
        ar.addSelectInfo(image);
    };
    auto places = [&ar] {
        std::vector<int> clothes;
        for (auto& image : ar.getSelectInfoList()) clothes.push_back(image.clothesId);
        return clothes;
    };
    for (int clothes : {1, 2, 3}) add(clothes);
    ar.cancelSelectInfoAtIndex(1);
    ar.cancelSelectInfoAtIndex(-1);
    EXPECT_THAT(places(), ElementsAre(1, 3, 0, 0, 0, 0));
    for (int clothes : {4, 5, 6, 7, 8}) add(clothes);
    EXPECT_THAT(places(), ElementsAre(1, 3, 4, 5, 6, 8));
    EXPECT_FALSE(ar.canAddSelectInfo());
}
