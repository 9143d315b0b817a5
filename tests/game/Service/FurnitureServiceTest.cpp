#include "Service/Room/FurnitureService.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "SampleGame.h"

using FurnitureServiceTest = SampleGame;

TEST_F(FurnitureServiceTest, TheNumberOfSeatsIsLimitedWhateverTheMasterDataSays) {
    OtherProgram().run("UPDATE furniture SET pos_count_f = 2147483647, pos_count_b = 2147483647");
    start();
    EXPECT_EQ(furnishings()->getFurnitureDTO(1)->backPositions.back(), 99);
}

TEST_F(FurnitureServiceTest, ARecallTakesFurnitureOnlyFromThePlayerThatItNames) {
    constexpr int sofa = 8;
    furnishings()->purchase(sofa);
    for (auto [sid, keepsSofa] : {std::pair{"somebody", true}, {"sample-recall", false}}) {
        PlayerPurchaseEntity account;
        account.sid = sid;
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->insertMultipleRecords({account}, /*isDeleteAll=*/true);
        start();
        EXPECT_EQ(furnishings()->hasFurniture(sofa), keepsSofa);
    }
}
