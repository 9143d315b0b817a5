#include "Service/Shop/CompensationService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "GameFixture.h"

class CompensationServiceTest : public GameFixture {};

TEST_F(CompensationServiceTest, AnItemNumberIsConvertedToTheGiftsTypeAndId) {
    master["furniture"] = {{{"id", "5"}, {"name", "chair"}}};
    master["bg"] = {{{"id", "7"}, {"name", "wall"}}};
    master["poster"] = {{{"id", "99998"}, {"name", "map"}}};
    master["clothes"].push_back({{"id", "12"}, {"name", "coat"}});
    auto* game = startGame();
    const struct {
        int number;
        std::string gift;  // type, id and amount
    } cases[] = {{1, "G 0 3"},           {2, "T 0 3"},        {3, "M 0 3"},        {4, ""},
                 {99'999, ""},           {100'005, "F 5 1"},  {100'006, ""},       {200'007, "B 7 1"},
                 {399'998, "P 99998 1"}, {399'999, ""},       {600'002, "CE 2 3"}, {700'002, "EI 2 3"},
                 {800'001, "GD 0 3"},    {800'002, "SD 0 3"}, {800'003, "CH 0 3"}, {800'004, "UFT 0 3"},
                 {800'005, ""},          {800'007, "DD 0 3"}, {800'009, "OD 0 3"}, {900'004, "ES 4 1"},
                 {1'000'012, "C 12 1"},  {1'000'013, ""},     {1'100'000, ""},     {-1, ""}};
    for (auto& [number, expected] : cases) {
        game->_playerGiftBoxList.clear();
        game->getCompensationSvc()->addItem(number, number, 3, "");
        std::string gift;
        for (auto& row : game->_playerGiftBoxList)
            gift = row.type + " " + std::to_string(row.param_1) + " " + std::to_string(row.amount);
        EXPECT_EQ(gift, expected) << number;
    }
}

TEST_F(CompensationServiceTest, EachCompensationComesOnceAlsoAfterOneThatHasToWait) {
    RowList& rows = master["total_comp"];
    rows = {{{"id", "3"}, {"item_id", "1"}},
            {{"id", "4"}, {"item_id", "1"}, {"unlock_s_date", "2999/1/1"}},
            {{"id", "5"}, {"item_id", "1"}, {"android_ver", "99.0.0"}},
            {{"id", "6"}, {"item_id", "800010"}},  // only a newer app knows this item
            {{"id", "7"}, {"item_id", "1"}}};
    auto countGiftsAfterStart = [this] {
        GameManager::destroy();
        auto* game = startGame();
        // Older versions stored only the id of the last compensation.
        game->_playerEntity->curr_total_comp_id = 3;
        game->getCompensationSvc()->checkTotalCompensation();
        game->getCompensationSvc()->checkTotalCompensation();
        return game->_playerGiftBoxList.size();
    };
    EXPECT_EQ(countGiftsAfterStart(), 1u);
    rows[3]["item_id"] = "2";
    EXPECT_EQ(countGiftsAfterStart(), 2u);
    rows[2].erase("android_ver");
    EXPECT_EQ(countGiftsAfterStart(), 3u);
    rows[1].erase("unlock_s_date");
    EXPECT_EQ(countGiftsAfterStart(), 4u);
}
