#include "DataModel/Album/PlayerCaptureCharaEntity.h"
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Event/BannerAction.h"
#include "DataModel/Event/CollaboBaseEntity.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Party/PlayerCharaEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerVisitCharaEntity.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Event/EventService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/TimeUtil.h"
#include <functional>
#include <numeric>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using OlderAppTest = SampleGame;

// The player has not updated the app. It gets new master data, but lacks the pictures, layouts and boards of the new
// items, events and towns.
TEST_F(OlderAppTest, AnItemWithoutItsFilesIsNeitherSoldNorDrawnNorGivenNorPlaced) {
    using Items = std::vector<MakeOverItemDTO>;
    static constexpr int bench = 1, luckyGacha = 5;
    auto isBench = [](auto& item) { return item.type == MakeOverItemType::Furniture && item.furniture.id == bench; };
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::None, CommonItemEntity{"F", bench}, "");
    const std::pair<const char*, std::function<Items()>> places[] = {
        {"the shop", [] { return shop()->getFurnitureListForPurchase(PWUtils::TimeUtil::getNow()); }},
        {"a gacha",
         [] {
             auto prizes = gachas()->getGachaItemInfoList(luckyGacha);
             EXPECT_FLOAT_EQ(std::accumulate(prizes.begin(), prizes.end(), 0.f,
                                             [](float sum, auto& prize) { return sum + prize.percent; }),
                             100);
             return Items(prizes.begin(), prizes.end());
         }},
        {"the gift box",
         [] {
             Items gifts;
             for (const GiftDTO& gift : game()->getGiftBoxSvc()->getGiftDTOList()) gifts.push_back(gift.item);
             return gifts;
         }},
        {"the room's list of furniture",
         [] {
             shop()->earn(MakeOverItemType::Furniture, bench);
             auto items = rooms()->getFurnituireListForRoom();
             furnishings()->deleteFurniture({{bench, 1}});
             return items;
         }},
    };
    for (auto [newMasterData, isAvailable] : {std::pair{"rarity = 0", true},
                                              {"csb_name = 'of_a_newer_app.csb'", false},
                                              {"csb_name = 'furniture/bench.csb', is_invalid = 1", false}}) {
        changeRows<FurnitureEntity>(newMasterData, "id = 1");
        for (auto& [place, listItems] : places)
            EXPECT_EQ(std::ranges::any_of(listItems(), isBench), isAvailable) << place << ": " << newMasterData;
    }
}

TEST_F(OlderAppTest, ANewEventAndANewCollaborationDoNotBegin) {
    auto eventsWithBanner = [] {
        std::vector<int> ids;
        for (const EventBannerEntity& banner : events()->getOpenBanners())
            if (BannerAction(banner.tap_action) == BannerAction::Event) ids.push_back(banner.id_for_image);
        return ids;
    };
    EXPECT_EQ(events()->getOpenEventId(), 1);
    EXPECT_THAT(eventsWithBanner(), ElementsAre(1, 2));
    changeRows<EventBaseEntity>("id = 99", "id = 1");
    changeRows<EventBannerEntity>("id_for_image = 99", "id_for_image = 1");
    EXPECT_EQ(events()->getOpenEventId(), 0);
    EXPECT_THAT(eventsWithBanner(), ElementsAre(2));

    constexpr int past = 3;  // its board was removed, but its doll tickets can still be spent
    changeRows<EventBannerEntity>("id_for_image = 3", "id_for_image = 2");
    changeRows<ReceiptInfoEntity>("is_shown_in_menu = (id = 3)", "id > 0");
    EXPECT_THAT(eventsWithBanner(), ElementsAre(past));
    EXPECT_EQ(events()->getEventIdDisplayedInMenu(), past);
    goToDay(Day::Collaboration);
    changeRows<CollaboBaseEntity>("id = 99", "id = 1");
    EXPECT_EQ(collaboration()->getOpenCollaboId(), 0);
}

// The new master data moves a town to another board, and adds one. The app lacks these boards.
TEST_F(OlderAppTest, TripsLeadOnlyToTownsThatTheBoardsHave) {
    constexpr int station = 13, coast = 1, valley = 3, newTown = 99;
    player().tutorial_phase = TutorialPhase::SeeOff;
    player().dest_id = station;
    game()->getSugorokuMapSvc()->initMapList();
    changeRows<DestinationEntity>("area_id = " + std::to_string(coast), "id = 13");
    EXPECT_EQ(sugoroku()->getGoalAreaId(), valley);

    player().dest_id = 0;
    changeRows<DestinationEntity>("id = " + std::to_string(newTown), "id = 13");
    EXPECT_EQ(sugoroku()->getGoalAreaId(), 0);
    EXPECT_THAT(sugoroku()->getDestList(12),
                testing::Each(testing::Field(&DestinationEntity::id, testing::Ne(newTown))));
}

// A player may move here from a phone with a newer app, whose tables have one more column, `newer`, and may return to
// it. So this app must keep the unknown values in the right rows.
TEST_F(OlderAppTest, ColumnsOfANewerAppKeepTheirValuesInTheSameRows) {
    constexpr int bench = 1;
    auto* album = game()->getAlbumSvc();
    auto takePhoto = [album](const std::string& file) {
        engine::writeFile(engine::writablePath() + file, file);
        album->saveCaptureChara(1, CharaType::First, 1, file);
    };
    auto placeBench = [] {
        shop()->earn(MakeOverItemType::Furniture, bench);
        auto piece = *furnishings()->getUnusedPlayerFurnitureEntity(bench);
        piece.room_id = 1;
        rooms()->putFurniture(piece);
        return piece;
    };
    takePhoto("1.jpg");
    takePhoto("2.jpg");
    auto firstPiece = placeBench();
    placeBench();

    // Each table with an SQL expression that differs in each row, and is stored in `newer`.
    const std::pair<db::Table*, std::string> tables[] = {
        {PlayerDAO<PlayerCharaEntity>::getInstance(), "id"},
        {PlayerDAO<PlayerCaptureCharaEntity>::getInstance(), "filePath"},
        {PlayerDAO<PlayerVisitCharaEntity>::getInstance(), "player_furniture_id || '/' || visit_chara_id"},
    };
    for (auto& [table, expression] : tables) {
        OtherProgram().run("ALTER TABLE " + table->name() + " ADD COLUMN newer TEXT NOT NULL DEFAULT ''");
        table->updateBySentence("newer = " + expression, "");
    }
    start();
    album = game()->getAlbumSvc();
    album->deleteCaptureChara(album->getCaptureCharaEntityList(CharaType::First).back());
    takePhoto("3.jpg");
    rooms()->popFurniture(firstPiece);
    placeBench();
    for (int chara = 1; chara <= 6; ++chara) game()->increaseLoveRate(chara, 5);

    for (auto& [table, expression] : tables) {
        EXPECT_THAT(table->getDataBySentence("newer = " + expression), Not(IsEmpty())) << table->name();
        EXPECT_THAT(table->getDataBySentence("newer NOT IN ('', " + expression + ")"), IsEmpty()) << table->name();
    }
}
