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

// An app that has not been updated gets new tables, but not the files of what is new in them.
TEST_F(OlderAppTest, WhatIsNotThereIsNeitherSoldNorDrawnNorGivenNorPlaced) {
    using Things = std::vector<MakeOverItemDTO>;
    static constexpr int bench = 1, luckyGacha = 5;
    auto isBench = [](auto& item) { return item.type == MakeOverItemType::Furniture && item.furniture.id == bench; };
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::None, CommonItemEntity{"F", bench}, "");
    const std::pair<const char*, std::function<Things()>> places[] = {
        {"the shop", [] { return shop()->getFurnitureListForPurchase(PWUtils::TimeUtil::getNow()); }},
        {"a gacha",
         [] {
             auto prizes = gachas()->getGachaItemInfoList(luckyGacha);
             EXPECT_FLOAT_EQ(std::accumulate(prizes.begin(), prizes.end(), 0.f,
                                             [](float sum, auto& prize) { return sum + prize.percent; }),
                             100);
             return Things(prizes.begin(), prizes.end());
         }},
        {"the gift box",
         [] {
             Things gifts;
             for (const GiftDTO& gift : game()->getGiftBoxSvc()->getGiftDTOList()) gifts.push_back(gift.item);
             return gifts;
         }},
        {"the drawer",
         [] {
             shop()->earn(MakeOverItemType::Furniture, bench);
             auto things = rooms()->getFurnituireListForRoom();
             furnishings()->deleteFurniture({{bench, 1}});
             return things;
         }},
    };
    for (auto [changed, isThere] : {std::pair{"rarity = 0", true},
                                    {"csb_name = 'of_a_newer_app.csb'", false},
                                    {"csb_name = 'furniture/bench.csb', is_invalid = 1", false}}) {
        change<FurnitureEntity>(changed, "id = 1");
        for (auto& [place, things] : places)
            EXPECT_EQ(std::ranges::any_of(things(), isBench), isThere) << place << ": " << changed;
    }
}

TEST_F(OlderAppTest, ANewEventAndANewCollaborationDoNotBegin) {
    auto advertised = [] {
        std::vector<int> ids;
        for (const EventBannerEntity& banner : events()->getOpenBanners())
            if (BannerAction(banner.tap_action) == BannerAction::Event) ids.push_back(banner.id_for_image);
        return ids;
    };
    EXPECT_EQ(events()->getOpenEventId(), 1);
    EXPECT_THAT(advertised(), ElementsAre(1, 2));
    change<EventBaseEntity>("id = 99", "id = 1");
    change<EventBannerEntity>("id_for_image = 99", "id_for_image = 1");
    EXPECT_EQ(events()->getOpenEventId(), 0);
    EXPECT_THAT(advertised(), ElementsAre(2));

    constexpr int past = 3;  // its board is gone, but its tickets can still be spent
    change<EventBannerEntity>("id_for_image = 3", "id_for_image = 2");
    change<ReceiptInfoEntity>("is_shown_in_menu = (id = 3)", "id > 0");
    EXPECT_THAT(advertised(), ElementsAre(past));
    EXPECT_EQ(events()->getEventIdDisplayedInMenu(), past);
    goToDay(Day::Collaboration);
    change<CollaboBaseEntity>("id = 99", "id = 1");
    EXPECT_EQ(collaboration()->getOpenCollaboId(), 0);
}

// New tables may tell of a town that has moved, or of a new one, before the app has fetched the new boards.
TEST_F(OlderAppTest, ATripLeadsToATownOfItsOwnBoards) {
    constexpr int station = 13, coast = 1, valley = 3, newTown = 99;
    player().tutorial_phase = TutorialPhase::SeeOff;
    player().dest_id = station;
    game()->getSugorokuMapSvc()->initMapList();
    change<DestinationEntity>("area_id = " + std::to_string(coast), "id = 13");
    EXPECT_EQ(sugoroku()->getGoalAreaId(), valley);

    player().dest_id = 0;
    change<DestinationEntity>("id = " + std::to_string(newTown), "id = 13");
    EXPECT_EQ(sugoroku()->getGoalAreaId(), 0);
    EXPECT_THAT(sugoroku()->getDestList(12),
                testing::Each(testing::Field(&DestinationEntity::id, testing::Ne(newTown))));
}

// A player may come from a phone with the next version, and a version that went wrong is taken back.
TEST_F(OlderAppTest, WhatANewerOneStoredStaysWithItsRow) {
    constexpr int bench = 1;
    auto* album = game()->getAlbumSvc();
    auto photograph = [album](const std::string& file) {
        engine::writeFile(engine::writablePath() + file, file);
        album->saveCaptureChara(1, CharaType::First, 1, file);
    };
    auto place = [] {
        shop()->earn(MakeOverItemType::Furniture, bench);
        auto piece = *furnishings()->getUnusedPlayerFurnitureEntity(bench);
        piece.room_id = 1;
        rooms()->putFurniture(piece);
        return piece;
    };
    photograph("1.jpg");
    photograph("2.jpg");
    auto firstPiece = place();
    place();

    const std::pair<db::Table*, std::string> tables[] = {
        {PlayerDAO<PlayerCharaEntity>::getInstance(), "id"},
        {PlayerDAO<PlayerCaptureCharaEntity>::getInstance(), "filePath"},
        {PlayerDAO<PlayerVisitCharaEntity>::getInstance(), "player_furniture_id || '/' || visit_chara_id"},
    };
    for (auto& [table, owner] : tables) {
        Other().run("ALTER TABLE " + table->name() + " ADD COLUMN newer TEXT NOT NULL DEFAULT ''");
        table->updateBySentence("newer = " + owner, "");
    }
    start();
    album = game()->getAlbumSvc();
    album->deleteCaptureChara(album->getCaptureCharaEntityList(CharaType::First).back());
    photograph("3.jpg");
    rooms()->popFurniture(firstPiece);
    place();
    for (int chara = 1; chara <= 6; ++chara) game()->increaseLoveRate(chara, 5);

    for (auto& [table, owner] : tables) {
        EXPECT_THAT(table->getDataBySentence("newer = " + owner), Not(IsEmpty())) << table->name();
        EXPECT_THAT(table->getDataBySentence("newer NOT IN ('', " + owner + ")"), IsEmpty()) << table->name();
    }
}
