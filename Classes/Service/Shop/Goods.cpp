#include "Service/Shop/Goods.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Shop/ItemService.h"
#include "Service/Shop/ShopService.h"
#include <algorithm>

using enum MakeOverItemType;
using Count = std::int64_t;

static void giveNothing(int, int) {}
template <MakeOverItemType type> static void giveRoomItem(int id, int) { shop()->earn(type, id); }

// The content tool reads this table from the source, to check the master data: keep the format.
// clang-format off
static constexpr Goods allGoods[] = {
    {.code = "M", .name = "お金", .unit = "円", .image = "item_001.png", .loginImage = "item_login_01.png",
     .number = 3, .shopItem = 5, .purchaseNumber = 800'006, .purchaseName = "moneyAtShop-%d",
     .count = []() -> Count { return player().yen; },
     .give = [](int, int amount) { game()->increaseYen(amount, true); }},

    {.code = "G", .name = "ゴールドタンディコイン", .unit = "枚", .image = "item_002.png", .loginImage = "item_login_02.png",
     .number = 1,
     .give = giveNothing},  // only the server gives coins

    {.code = "T", .name = "タンディチケ", .unit = "枚", .image = "item_003.png", .loginImage = "item_login_03.png",
     .number = 2, .shopItem = 4, .purchaseNumber = 800'005, .purchaseName = "ticketAtShop-%d", .logType = 4,
     .count = []() -> Count { return player().ticket; },
     .give = [](int, int amount) { sugoroku()->increaseTicket(amount); }},

    {.code = "GD", .name = "金のサイコロ", .image = "item_006.png", .loginImage = "item_login_06.png",
     .number = 800'001, .shopItem = 1, .purchaseName = "goldDice-%d", .logType = 1,
     .count = []() -> Count { return sugoroku()->getDice().gold_dice_count; },
     .give = [](int, int amount) { sugoroku()->earnGoldDice(amount); }},

    {.code = "SD", .name = "銀のサイコロ", .image = "item_005.png", .loginImage = "item_login_05.png",
     .number = 800'002, .shopItem = 2, .purchaseName = "silverDice-%d", .logType = 2,
     .count = []() -> Count { return sugoroku()->getDice().silver_dice_count; },
     .give = [](int, int amount) { sugoroku()->earnSilverDice(amount); }},

    {.code = "CH", .name = "カジノチップ", .unit = "枚", .image = "item_007.png", .loginImage = "item_login_07.png",
     .number = 800'003,
     .count = []() -> Count { return casino()->playerCasino.medal_count; },
     .give = [](int, int amount) { casino()->earnMedal(amount); }},

    {.code = "UFT", .name = "ウルトラフィーバーチケ", .unit = "枚", .image = "item_008.png", .loginImage = "item_login_08.png",
     .number = 800'004, .shopItem = 3, .purchaseName = "ultraFeverTicket-%d", .logType = 5,
     .count = []() -> Count { return casino()->getUltraFeverTicketCount(); },
     .give = [](int, int amount) { casino()->incUltraFeverTicketCount(amount); }},

    {.code = "DD", .name = "２倍サイコロ", .image = "item_009.png", .loginImage = "item_login_09.png",
     .number = 800'007, .shopItem = 6, .purchaseName = "doubleDice-%d", .logType = 6},

    {.code = "OD", .name = "ポコ丸のおでん", .image = "item_010.png", .loginImage = "item_login_10.png",
     .number = 800'009, .shopItem = 7, .purchaseName = "oden-%d", .logType = 7},

    {.code = "F", .number = 100'000, .ids = 100'000, .isCounted = false, .roomItem = Furniture,
     .purchaseName = "furniture", .give = giveRoomItem<Furniture>},
    {.code = "B", .number = 200'000, .ids = 100'000, .isCounted = false, .roomItem = Bg, .purchaseName = "bg",
     .give = giveRoomItem<Bg>},
    // The server has no poster 99'999.
    {.code = "P", .number = 300'000, .ids = 99'999, .isCounted = false, .roomItem = Poster, .purchaseName = "poster",
     .give = giveRoomItem<Poster>},
    {.code = "C", .number = 1'000'000, .ids = 100'000, .isCounted = false,
     .give = [](int id, int) { game()->addPlayerClothes({id}, true); }},

    // Doll tickets: the reward for a rank in an event, which the player exchanges for the event's prizes
    {.code = "E", .unit = "枚", .image = "doll_ticket.png", .loginImage = "doll_ticket.png",
     .give = [](int event, int amount) { events()->recieveRankRewardFromGift(event, amount); }},
    // Doll tickets that replace lost ones
    {.code = "CE", .unit = "枚", .image = "doll_ticket.png", .loginImage = "doll_ticket.png",
     .number = 600'000, .ids = 100'000,
     .give = [](int event, int amount) { events()->recieveCompensationRankRewardFromGift(event, amount); }},
    {.code = "EI", .number = 700'000, .ids = 100'000,
     .give = [](int event, int amount) { events()->recieveItemFromGift(event, amount); }},
    {.code = "ES", .number = 900'000, .ids = 100'000, .isCounted = false,
     .give = [](int story, int) { events()->recieveStoryFromGift(story); }},

    // A story that the event or the casino shows at once: there is nothing to give
    {.code = "S", .give = giveNothing},
};
// clang-format on

Count Goods::getOwnedCount() const { return count ? count() : game()->getItemSvc()->getCount(code); }

void Goods::grant(int id, int amount) const {
    if (give)
        give(id, amount);
    else
        game()->getItemSvc()->increaseCount(code, amount);
}

void Goods::logUse(int amount) const { CommonService::addItemLog(logType, amount); }

static const Goods* findGoods(auto isWanted) {
    auto goods = std::ranges::find_if(allGoods, isWanted);
    return goods == std::end(allGoods) ? nullptr : goods;
}

static bool isInRange(int number, int first, int count) { return number >= first && number < first + count; }

const Goods& Goods::of(std::string_view code) {
    static constexpr Goods unknown{.give = giveNothing};
    const Goods* goods = findGoods([=](const Goods& kind) { return kind.code == code; });
    return goods ? *goods : unknown;
}

const Goods& Goods::of(MakeOverItemType thing) {
    return *findGoods([=](const Goods& kind) { return kind.roomItem == thing; });
}

const Goods* Goods::ofServerNumber(int number) {
    return findGoods([=](const Goods& kind) { return kind.number && isInRange(number, kind.number, kind.ids); });
}

const Goods* Goods::ofCoinPurchase(int itemCode) {
    return findGoods(
        [=](const Goods& kind) { return *kind.purchaseName && isInRange(itemCode, kind.purchaseNumber, kind.ids); });
}

const Goods* Goods::ofShopItem(ShopItemType shopItem) {
    return findGoods([=](const Goods& kind) { return kind.shopItem && kind.shopItem == shopItem; });
}
