#include "Csb/Common/CSMenu.h"
#include "SampleGame.h"
#include "Service/EventService.h"
#include "Service/NotiService.h"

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

TEST_F(MenuTest, UnfoldsAndTellsWhichEntryWasTapped) {
    player.tap("//btn_menu").wait(0.1).tap("//btn_menu").wait(1);  // it is still unfolding
    EXPECT_TRUE(menu->isOpen());
    for (const char* entry : {"btn_notice", "btn_gift", "btn_story", "btn_shop", "btn_clothes", "btn_album", "btn_AR",
                              "btn_ClearingHouse", "btn_Config", "Button_1", "node_btn_home//btn_home", "btn_Map"})
        player.tap("//" + std::string(entry)).wait(0.6);
    EXPECT_EQ(tapped, "1 2 3 4 5 6 7 8 9 10 12 13 ");
    player.tap(20, 20).wait(1);
    EXPECT_FALSE(menu->isOpen());
    EXPECT_TRUE(player) << player.error();
}

TEST_F(MenuTest, MarksWhatIsNew) {
    auto isMarked = [this](const char* entry) { return need(menu, entry)->isVisible(); };
    EXPECT_TRUE(isMarked("//btn_AR/exclamation") && isMarked("//btn_menu/exclamation"));
    game()->getNotiSvc()->updateGiftNewStatus(true);
    dispatchEvent("EVENT_CUSTOM_UPDATE_MENU_NEW_ICON");
    EXPECT_TRUE(isMarked("//btn_gift/exclamation"));
    player.tap("//btn_menu").wait(1).tap("//btn_gift");
    EXPECT_FALSE(isMarked("//btn_gift/exclamation"));
    EXPECT_TRUE(player) << player.error();
}
