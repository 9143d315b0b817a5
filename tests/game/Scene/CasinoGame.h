#pragma once
#include "DataModel/Game/PlayerEntity.h"
#include "SampleGame.h"
#include "Service/Casino/CasinoService.h"
#include "engine/base/Clock.h"

class CasinoGame : public SampleGame {
protected:
    CasinoGame() {
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        game()->_playerEntity->ticket = 10;
        casino().has_played_casino = true;
        engine::seedRandom(11);
    }
    static PlayerCasinoEntity& casino() { return game()->getCasinoSvc()->playerCasino; }
    static engine::Node* node(const std::string& path) { return engine::find(engine::runningScene(), path); }

    void changeMaster(const std::string& sql) {
        game()->savePlayerData();
        EXPECT_EQ(OtherProgram().run(sql), SQLITE_OK) << sql;
        start();
    }
    void open(SceneType type) {
        SceneStackInfo entry(type);
        SceneManager::getInstance()->setCurrentSceneStackInfo(entry);
        enter(entry);
        player.wait(1.5);
    }
    int& countCalls(const std::string& method) {
        engine::setJavaStandIn(method, [this, method](auto&) {
            ++_calls[method];
            return engine::JavaValue();
        });
        return _calls[method];
    }
    ~CasinoGame() override {
        for (auto& [method, count] : _calls) engine::setJavaStandIn(method, {});
    }

    engine::Driver player;

private:
    std::map<std::string, int> _calls;
};
