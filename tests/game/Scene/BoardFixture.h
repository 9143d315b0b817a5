#pragma once
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Scene/Board/BoardScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/AdService.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "Visit.h"

// The sample's boards, on which a test puts squares of its own and says what the die shows.
class BoardFixture : public SampleGame {
protected:
    using enum CaravanDirection;
    using Properties = std::map<std::string, std::string>;
    static constexpr int festival = 1;
    static constexpr const char *valley = "area03.tmx", *fairground = "e001/tmx/e001_v2.tmx";

    BoardFixture() {
        engine::clearSystemRequests();
        auto folders = engine::searchPaths();
        folders.insert(folders.begin(), engine::writablePath() + "boards/");
        engine::setSearchPaths(folders);
        player().tutorial_phase = TutorialPhase::SeeOff;
        player().dest_id = 13;
        player().curr_steps = 10;                                                  // no first throw
        player().last_interstitial_ad_displayed_at = PWUtils::TimeUtil::getNow();  // and no ads
        game()->getAdSvc()->setDiceCount(1000);
    }

    static PlayerEventEntity& progress() { return visit(festival); }
    static BoardScene* board() { return dynamic_cast<BoardScene*>(engine::runningScene()); }
    static bool isBetweenTurns() { return board() && board()->isBetweenTurns(); }
    static engine::Node* node(const std::string& path) { return engine::find(engine::runningScene(), path); }

    static std::string inOneLine(const std::string& text) { return PWUtils::StringUtil::replaceWord(text, "\n", ""); }

    static void writeBoard(const std::string& file, const std::string& text) {
        std::filesystem::path path = engine::writablePath() + "boards/" + file;
        engine::makeFolder(path.parent_path());
        engine::writeFile(path, text);
    }
    static std::string readBoard(const std::string& file) {
        auto bytes = engine::readFile(file).value();
        return {bytes.begin(), bytes.end()};
    }
    static void putSquare(const std::string& file, IntVec2 at, GimmickGID kind, const Properties& properties = {}) {
        std::string square = "<object gid='" + std::to_string(static_cast<int>(kind)) + "' x='" +
                             std::to_string(60 * (at.x + 3)) + "' y='" + std::to_string(60 * (at.y + 1)) +
                             "' width='200' height='120'><properties>";
        for (auto& [name, value] : properties) square += "<property name='" + name + "' value='" + value + "'/>";
        std::string text = readBoard(file);
        writeBoard(file, text.insert(text.find("</objectgroup>"), square + "</properties></object>"));
    }
    // The weights that make a mystery square always draw this effect.
    static Properties only(const std::string& effect) {
        Properties weights{{"A", "0"}, {"S", "0"}, {"D", "0"}, {"W", "0"}, {"WA", "0"}, {"M", "0"}};
        weights[effect] = "1000000";
        return weights;
    }

    void open(SceneType type) {
        enter(type);
        driver.wait(2);
    }
    void openLand(int area, IntVec2 at, CaravanDirection direction) {
        sugoroku()->saveCaravanInfo(area, at, direction);
        open(SceneType::Sugoroku);
    }
    void openFestival(IntVec2 at, CaravanDirection direction) {
        progress().curr_pos = PWUtils::StringUtil::getStrFromIntPos(at);
        progress().caravan_direction = static_cast<int>(direction);
        progress().is_show_event_rule_popup = true;
        open(SceneType::EventSugoroku);
    }
    void flick() { driver.drag({480, 1000}, {480, 700}, 0.1f); }  // from where the thumb has just pressed the button
    void roll(int face) {
        player().dice_count = 5;
        driver.tap("//btn_Dise_01").wait(0.6);
        flick();
        engine::dispatchEvent(GameEvent::onDiceStop, std::vector{face});
    }
    void closeCutin() { driver.see("//comBG_01/Text_01").wait(0.6).tap(320, 900).wait(1.2); }

    engine::Driver driver;
};
