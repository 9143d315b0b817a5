#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Csb/ShopScene/CSPopupShopDescription.h"
#include "DataModel/Game/PlayerEntity.h"
#include "SampleGame.h"
#include "Service/Game/DataUtil.h"

using namespace engine;

namespace {

class MakeOverItemTest : public SampleGame {
protected:
    MakeOverItemTest() {
        replaceScene(scene);
        step(0);
    }
    template <class Cell = CSMakeOverItem, class... Args> Cell* add(Args... args) {
        auto* cell = make<Cell>(args...);
        cell->setPosition({320, 568});
        scene->addChild(cell);
        return cell;
    }
    static bool shows(Node* cell, const char* path) { return need(cell, path)->isVisible(); }
    static std::string text(Node* cell, const char* path) { return need<Text>(cell, path)->text(); }
    static MakeOverItemDTO item(MakeOverItemType type, int id) { return ZutaUtils::DataUtil::getMOItem(type, id); }

    RefPtr<Scene> scene = make<Scene>();
};

}  // namespace

TEST_F(MakeOverItemTest, ACellInTheShopShowsThePriceAndWhetherThePlayerCanPayIt) {
    auto* cell = add();
    MakeOverItemDTO bench = item(MakeOverItemType::Furniture, 1);
    bench.isUnlocked = true;
    game()->_playerEntity->ticket = bench.furniture.ticket - 1;
    cell->setDTO(bench);
    cell->setPurchaseView();
    EXPECT_EQ(text(cell, "//money_node/Text_01"), std::to_string(bench.furniture.ticket)) << "in the tutorial";
    EXPECT_EQ(need(cell, "//money_node")->opacity(), 76);
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    cell->activatePriceIfPossible();
    EXPECT_EQ(text(cell, "//money_node/Text_01"), std::to_string(bench.furniture.coin));
    EXPECT_FALSE(shows(cell, "//new"));

    game()->_playerEntity->ticket = bench.furniture.ticket;
    cell->activatePriceIfPossible();
    EXPECT_EQ(text(cell, "//money_node/Text_01"), std::to_string(bench.furniture.ticket));
    EXPECT_EQ(need(cell, "//money_node")->opacity(), 255);

    bench.isUnlocked = false;
    cell->setDTO(bench);
    cell->setPurchaseView();
    EXPECT_EQ(need(cell, "//money_node")->opacity(), 76);
    EXPECT_EQ(need(cell, "//collision")->opacity(), 127);
    EXPECT_TRUE(shows(cell, "//lock"));
    for (const char* hint : {"", "冬に買えるよ"}) {
        bench.furniture.unlock_hint = hint;
        EXPECT_EQ(shows(add<CSPopupShopDescription>(bench), "//map_chara_com_1"), *hint != 0);
    }
}

TEST_F(MakeOverItemTest, ARewardShowsTheIconAndAmountOfItsKind) {
    auto* cell = add();
    MakeOverItemDTO paper = item(MakeOverItemType::Bg, 2);
    cell->initUIByType("M", 500, {}, {});
    EXPECT_EQ(text(cell, "//all/Text_02"), "500");
    EXPECT_FALSE(shows(cell, "//node_interior_Text/Text_01"));
    cell->initUIByType("GD", 3, {}, {});
    EXPECT_EQ(text(cell, "//all/Text_02"), "");
    EXPECT_EQ(text(cell, "//node_interior_Text/Text_01"), "3");
    cell->initUIByType("B", 1, paper, {});
    EXPECT_FALSE(shows(cell, "//node_interior_Text/Text_01"));
    EXPECT_TRUE(shows(cell, "//node_icon_rarity"));
    EXPECT_EQ(need(cell, "//collision")->children().size(), 2u) << "the last reward's icon is still there";
}

TEST_F(MakeOverItemTest, OnlyATapSelectsTheItem) {
    auto* cell = add();
    std::vector<int> taps;
    cell->setDTO(item(MakeOverItemType::Poster, 7));
    cell->onSelect = [&](const MakeOverItemDTO& tapped) { taps.push_back(tapped.poster.id); };
    Driver player;
    player.tap("//collision").drag({320, 568}, {320, 900}).wait(0.1);
    EXPECT_THAT(taps, ElementsAre(7));
}

TEST_F(MakeOverItemTest, FurnitureWithAnEventBonusIsMarkedAlsoWhenItIsNew) {
    auto* cell = add();
    MakeOverItemDTO withBonus = item(MakeOverItemType::Furniture, 106);
    for (bool isNew : {true, false}) {
        withBonus.isNew = isNew;
        cell->setDTO(withBonus);
        EXPECT_TRUE(shows(cell, "//node_room_furniture_percent"));
        EXPECT_FALSE(shows(cell, "//new"));
    }
    cell->initUIByType("M", 500, {}, {});
    EXPECT_FALSE(shows(cell, "//node_room_furniture_percent"));
}

TEST_F(MakeOverItemTest, ClothesMayHaveALayoutOfTheirOwnInTheCell) {
    auto* cell = add();
    cell->updateClothesView(*rowById<ClothesEntity>(51));
    EXPECT_TRUE(shows(cell, "//image_node//flag"));
    EXPECT_EQ(cell->getItemScale(), 0.36f);
}
