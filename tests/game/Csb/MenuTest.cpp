#include "Csb/Common/Game/CSMenu.h"
#include "Csb/Common/Shop/CSPopupMenuGift.h"
#include "DataModel/Casino/CasinoTermEntity.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Scene/SceneWick.h"
#include "Service/News/NotiService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "Service/Shop/GiftBoxService.h"
#include <algorithm>

using namespace engine;

namespace {

class MenuTest : public SampleGame {
protected:
    MenuTest() {
        replaceScene(scene);
        step(0);
        menu = make<CSMenu>();
        menu->onTapBtn = [this](MenuBtn button) { tapped += std::to_string(static_cast<int>(button)) + " "; };
        scene->addChild(menu);
        menu->playAnimation("default");
        player.wait(0.1);
    }

    RefPtr<Scene> scene = make<Scene>();
    CSMenu* menu;
    Driver player;
    std::string tapped;
};

}  // namespace

TEST_F(MenuTest, TheOpenMenuReportsWhichEntryWasTapped) {
    player.tap("//btn_menu").wait(0.1).tap(574, 1066).wait(1);  // a second tap while it opens does not close it
    EXPECT_TRUE(menu->isOpen());
    for (const char* entry : {"btn_notice", "btn_gift", "btn_story", "btn_shop", "btn_clothes", "btn_album", "btn_AR",
                              "btn_ClearingHouse", "btn_Config", "Button_1", "node_btn_home//btn_home", "btn_Map"})
        player.tap("//" + std::string(entry)).wait(0.6);
    EXPECT_EQ(tapped, "1 2 3 4 5 6 7 8 9 10 12 13 ");
    player.tap(20, 20).wait(1);
    EXPECT_FALSE(menu->isOpen());
}

TEST_F(MenuTest, AnEntryWhoseEventHasEndedWhileTheMenuWasOpenOnlyClosesTheMenu) {
    for (const char* entry : {"//btn_casino", "//btn_ClearingHouse"}) {
        changeRows<CasinoTermEntity>("unlock_e_date = ''", "id > 1");
        player.tap("//btn_menu").wait(1);
        changeRows<CasinoTermEntity>("unlock_e_date = '2000/1/1'", "id > 1");
        player.tap(entry).wait(1);
        EXPECT_FALSE(menu->isOpen());
    }
    changeRows<CasinoTermEntity>("unlock_e_date = ''", "id > 1");
    player.tap("//btn_menu").wait(1);
    changeRows<EventBaseEntity>("unlock_e_date = '2000/1/1'", "id > 0");
    player.tap("//Button_1").wait(1);
    EXPECT_FALSE(menu->isOpen()) << "the event's banner leads to the casino";
    EXPECT_EQ(tapped, "");
}

// The phone's back button taps the first visible one of Application::backButtons().
TEST_F(MenuTest, ThePhonesBackButtonClosesTheMenuButDoesNotOpenIt) {
    const std::vector<std::string> buttons = Application::instance()->backButtons();
    auto canGoBack = [&] {
        return std::ranges::any_of(buttons, [](auto& button) { return Driver::placeOf({button}).has_value(); });
    };
    EXPECT_FALSE(canGoBack());
    player.tap("//btn_menu").wait(1);
    EXPECT_TRUE(canGoBack());
    player.tapUntil("//bars", buttons).wait(1);
    EXPECT_FALSE(canGoBack());
}

TEST_F(MenuTest, TheSmallBannerIsVisibleOnlyWhileTheMenuIsOpen) {
    Node* banner = need(menu, "//node_eve_gacha_banner");
    for (int time = 0; time < 2; ++time) {
        player.tap("//btn_menu").wait(1).see("//btn_eve");
        player.tap("//btn_menu").wait(1);
        EXPECT_FALSE(banner->isVisible());
    }
}

TEST_F(MenuTest, ABannerThatIsMissingFromItsPackLetsThePacksBeDownloadedAgain) {
    game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
    changeRows<EventBaseEntity>("banner_image = 'lost.png'", "id > 0");
    EXPECT_FALSE(need(make<CSMenu>(), "//node_eve_Day_banner")->isVisible());
    EXPECT_FALSE(game()->_playerEntity->should_clear_cache) << "no pack lists this banner: only a newer app has it";

    const std::string pack = ResourceDownloadService::getStoragePath("manifest/event.manifest") + ".pack/";
    makeFolder(pack);
    writeFile(pack + "manifest",
              R"({"version":"1","package":"","manifest":"","files":{"res/banner_l/lost.png":{"size":1,)"
              R"("sha256":")" +
                  std::string(64, '0') + "\"}}}");
    start();
    make<CSMenu>();
    start();
    EXPECT_TRUE(game()->_playerEntity->should_clear_cache);
}

TEST_F(MenuTest, EntriesWithSomethingNewAreMarked) {
    auto isMarked = [this](const char* entry) { return need(menu, entry)->isVisible(); };
    EXPECT_TRUE(isMarked("//btn_AR/exclamation") && isMarked("//btn_menu/exclamation"));
    game()->getNotiSvc()->updateGiftNewStatus(true);
    dispatchEvent(GameEvent::updateMenuNewIcon);
    EXPECT_TRUE(isMarked("//btn_gift/exclamation"));
    player.tap("//btn_menu").wait(1).tap("//btn_gift").wait(1);
    EXPECT_FALSE(isMarked("//btn_gift/exclamation"));

    constexpr int raincoat = 11;
    game()->addPlayerClothes({raincoat}, /*isNew=*/true);
    EXPECT_TRUE(isMarked("//btn_clothes/exclamation"));
    game()->setPlayerClothesWatched(raincoat);
    EXPECT_FALSE(isMarked("//btn_clothes/exclamation"));
}

TEST_F(MenuTest, CoinGiftsStayInTheListWhileTheServerDoesNotAnswer) {
    GiftBoxService* gifts = game()->getGiftBoxSvc();
    gifts->receiveAllItem(gifts->getGiftDTOList(), 0);
    for (const char* code : {"M", "M", "G"}) {
        CommonItemEntity item;
        item.item_type = code;
        item.param = 500;
        gifts->addGift(tamberlink::GCoinID::Compensation, item,
                       "すみませんでした。\\n\\nまた\\nいっしょに\\n旅を\\nしてね。");
    }
    auto money = game()->_playerEntity->yen;
    auto* popup = make<CSPopupMenuGift>();
    scene->addChild(popup);
    popup->show();
    auto waiting = [&] { return std::ranges::count(gifts->getGiftDTOList(), false, &GiftDTO::is_received); };

    auto* list = need<TableView>(popup, "//ListView");
    Node* row = need(list->cell(1), "//row")->parent();
    EXPECT_EQ(need<Text>(row, "Text_02")->text(), "すみませんでした。\n\nまた\nいっしょに\n旅を\nしてね。");
    EXPECT_GE(need(row, "Text_02")->boundingBox().y, need(row, "row")->position().y);
    EXPECT_EQ(list->cell(0)->position().y - list->cell(1)->position().y, row->size().height);

    player.wait(1).tap("//btn_get").wait(1);
    EXPECT_EQ(game()->_playerEntity->yen, money + 500);
    EXPECT_EQ(waiting(), 2);
    player.tap("//btn_GetAll").wait(0.1);
    EXPECT_EQ(waiting(), 2);  // no gift is taken before the popup's animation has ended
    player.wait(2);
    EXPECT_EQ(game()->_playerEntity->yen, money + 1000);
    EXPECT_EQ(waiting(), 1);  // coins stay in the box until the server answers
    player.tap("//btn_get").wait(2).tap("//btn_close").wait(1);
    EXPECT_EQ(waiting(), 1);
}

// When the player comes back from a screen, the menu is still open.
TEST_F(SampleGame, TheMenuLeadsToEveryScreenAndBack) {
    game()->_playerEntity->dest_id = 1;
    Driver player;
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(
        SceneStackInfo(SceneType::Sugoroku));
    enter(SceneType::Sugoroku);
    player.wait(1).tap("//btn_menu").wait(1);
    for (auto [entry, scene] : {std::pair{"btn_notice", "AnnounceScene"},
                                {"btn_story", "StoryListScene"},
                                {"btn_shop", "ShopScene"},
                                {"btn_clothes", "CharaSelectScene"},
                                {"btn_album", "AlbumScene"},
                                {"btn_AR", "ARScene"},
                                {"btn_ClearingHouse", "ExchangeScene"},
                                {"btn_Config", "SettingScene"}}) {
        player.tap("//window/" + std::string(entry)).scene(scene).wait(1);
        ASSERT_TRUE(player) << player.error();
        dynamic_cast<SceneWick*>(runningScene())->moveToBackScene();
        player.scene("SugorokuScene").wait(1);
        ASSERT_TRUE(player) << player.error();
    }
    player.tap("//node_btn_home//btn_home")
        .scene("RoomScene")
        .wait(1)
        .tap("//btn_menu")
        .wait(1)
        .tap("//btn_Map")
        .scene("SugorokuScene");
}
