#pragma once
#include "DataModel/Game/PlayerEntity.h"
#include "SampleGame.h"
#include "Scene/Shop/ShopScene.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/GachaService.h"
#include "engine/ui/ListView.h"
#include "tests/server/SampleServer.h"

// The player has finished the tutorial, and has 500 free coins at the server.
class ShopGame : public SampleGame {
protected:
    using Tab = ShopScene::ListType;
    enum Gacha { Lucky = 5, Furniture, Festival, Walls };  // ids, in the shop's order

    ShopGame() {
        api()->initUserData();
        player.wait(0.5);
        game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        game()->_playerEntity->is_first_room_change = false;
    }

    void openShop(Tab tab = Tab::Gacha) {
        SceneStackInfo entry(SceneType::Shop, TransitionPW::Type::White, tab);
        enter(entry);
        player.wait(1.5);
    }
    void scrollTo(Gacha gacha, const std::string& path) {
        auto* list = engine::need<engine::ListView>(engine::runningScene(), "//position_node/ListView");
        float y = engine::need(list->item(gacha - Lucky), path)->toWorld(engine::Vec2{}).y;
        constexpr float middle = 450;
        list->content()->setY(list->content()->position().y + middle - y);
        player.wait(0.1);
    }
    void pay(const std::string& button) {
        player.tap(button).wait(0.7).tap("//node_btn_gacha//btn_next").wait(0.7).tap("//btn_R//btn");
    }

    SampleServer server;
    engine::Driver player;
};
