#include "Element/Sugoroku/SGGimmick.h"
#include "Csb/Common/Party/SubChara.h"
#include "DataModel/Board/MysterySquareEntity.h"
#include "Element/Sugoroku/DungeonBossChara.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using enum GimmickGID;

namespace {

// Low mode shows the square's picture alone.
std::string unlessLow(const std::string& layout) { return CommonService::isLowMode() ? "" : layout; }

class LuckyGimmick : public SGGimmick {
public:
    explicit LuckyGimmick(const Value& properties) : SGGimmick(Lucky, properties, unlessLow("MapTip_01.csb"), 15) {}

    bool init() override {
        SGGimmick::init();
        for (Node* coins : showers()) coins->setVisible(false);
        return true;
    }

    void startEffectAfterEvent() override {
        sounds()->playEffect(Sound::lucky);
        if (CommonService::isLowMode()) return;
        playAnimation("GET");
        fireAfterFrameCount(25, [this] {
            for (Node* coins : showers()) {
                coins->setVisible(true);
                if (auto* particles = dynamic_cast<Particles*>(coins)) particles->restart();
            }
        });
    }

private:
    std::vector<Node*> showers() const { return findMatching(getCsb(), "Particle_[0-9]+"); }
};

class MysteryGimmick : public SGGimmick {
public:
    using SGGimmick::SGGimmick;

protected:
    Value getEffect() const override {
        return Value::Map{
            {"gid", static_cast<int>(getType())}, {"isStepCountLeft", false}, {"probList", SGGimmick::getEffect()}};
    }
};

// A town, with its raccoon.
class GoalGimmick : public SGGimmick {
public:
    explicit GoalGimmick(const Value& properties) : SGGimmick(Goal, properties, "MapTip_02.csb", 40) {}

    bool init() override {
        SGGimmick::init();
        if (auto town = sugoroku()->getDestInfo(property("dest_id").asInt()); town.id != 0)
            need<Sprite>(getCsb(), "trout_town/trout_town_1_2/trout_town_1_2_0")->setPicture(town.image_path);
        _raccoon = make<SubChara>(SubCharaType::First);
        _raccoon->setScale(0.37f);
        _raccoon->waitOnMap();
        addChild(_raccoon);
        return true;
    }

    // Beside the town, where no party hides him.
    void keepOffRoad(bool rises) override { _raccoon->setPosition({rises ? -110.f : 110.f, 80}); }

    void startWaitAnimation() override { playAnimation(isDestination() ? "wait_2" : "wait", true); }

    void startEffect() override {
        if (isDestination()) sounds()->playEffect(Sound::goalSquare);
        playAnimation(isDestination() ? "GET_2" : "GET");
        _raccoon->cheerOnMap([this] { tellBoard(); });
    }

private:
    bool isDestination() const { return sugoroku()->isGoal(property("dest_id").asInt()); }

    SubChara* _raccoon = nullptr;
};

// A tunnel, with a signboard that names the area on the other side.
class TunnelGimmick : public SGGimmick {
public:
    explicit TunnelGimmick(const Value& properties) : SGGimmick(Tunnel, properties) {}

    bool init() override {
        SGGimmick::init();
        if (CommonService::isLowMode()) return true;
        constexpr struct {
            const char *side, *picture;
            Vec2 place;
        } boards[] = {{"右上", "_01.png", {200, 390}},
                      {"右下", "_02.png", {500, -30}},
                      {"左下", "_03.png", {-500, -30}},
                      {"左上", "_04.png", {-200, 390}}};
        auto land = sugoroku()->getAreaInfo(property("area_id").asInt());
        for (auto& board : boards) {
            if (land.id == 0 || property("direction").asText() != board.side) continue;
            auto* sprite = make<Sprite>(land.signboard_path + board.picture);
            if (!sprite) continue;
            sprite->setPosition(board.place);
            addChild(sprite);
        }
        return true;
    }
    void startEffect() override {}
};

// The boss of a dungeon's floor. Once it has shown itself, the battle begins.
class BossGimmick : public SGGimmick {
public:
    BossGimmick(GimmickGID kind, const Value& properties) : SGGimmick(kind, properties) {}

    bool init() override {
        SGGimmick::init();
        if (auto* boss = make<DungeonBossChara>(events()->getPlayedEventId())) {
            boss->setScale(0.37f);
            addChild(boss);
        }
        return true;
    }
    void startEffectAfterEvent() override { dispatchEvent(GameEvent::moveToDiceBattleScene); }
};

// The layout that the event supplies for the gimmicks on its board.
std::string layoutOfEvent(GimmickGID kind, const std::string& name) {
    using PWUtils::StringUtil::padded;
    int event = events()->getPlayedEventId();
    std::string layout = "e" + padded(event, 3) + name;
    if (kind == EventStart && dungeon()->isInDungeonMap())
        layout += "_" + padded(dungeon()->getCurrStartSquareId(event), 2);
    return layout + ".csb";
}

// ---- The kinds ----

using Build = std::function<SGGimmick*(GimmickGID, const Value& properties)>;

template <class Gimmick> SGGimmick* build(GimmickGID kind, const Value& properties) {
    if constexpr (std::is_constructible_v<Gimmick, GimmickGID, const Value&>)
        return make<Gimmick>(kind, properties);
    else
        return make<Gimmick>(properties);
}

Build drawn(const char* layout, float height) {
    return [=](GimmickGID kind, const Value& properties) {
        return make<SGGimmick>(kind, properties, unlessLow(layout), height);
    };
}

Build drawnByEvent(const char* name) {
    return [=](GimmickGID kind, const Value& properties) {
        return make<SGGimmick>(kind, properties, unlessLow(layoutOfEvent(kind, name)), 20.f);
    };
}

struct Kind {
    GimmickGID gid;
    Build build;
    Event<Value> event;               // tells the board that the party has arrived
    std::vector<const char*> values;  // the square's properties that the event carries
    BoardType from = BoardType::Land;
};

const Kind* kindOf(GimmickGID gid) {
    using namespace GameEvent;
    using Effect = MysterySquareEntity;
    static const std::vector<const char*> effects{Effect::walk, Effect::stop, Effect::chance, Effect::warp,
                                                  Effect::otherArea};
    static const Kind kinds[] = {
        {Lucky, build<LuckyGimmick>, startLuckyEffect, {"category", "earnings"}},
        {Dice, drawn("MapTip_03.csb", 12), startDiceEffect, {}},
        {Quize, drawn("MapTip_04.csb", 20), startQuizeEffect, {}},
        {Mystery, build<MysteryGimmick>, startMysteryEffect, effects},
        {Goal, build<GoalGimmick>, startGoalEffect, {"dest_id"}},
        {Tunnel, build<TunnelGimmick>, {""}, {}},
        {Video, drawn("MapTip_05.csb", 12), startVideoEffect, {"reward_type", "earnings"}},
        {EventItem, drawnByEvent("_Dice_item"), startEventItemEffect, {"category", "earnings"}, BoardType::Event},
        {EventStart, drawnByEvent("_Dice_start"), startEventStartPointEffect, {}, BoardType::Event},
        {DungeonMiddleBoss, build<BossGimmick>, startDungeonMiddleBossEffect, {}, BoardType::Dungeon},
        {DungeonLargeBoss, build<BossGimmick>, startDungeonLargeBossEffect, {}, BoardType::Dungeon},
    };
    if (isCharaMystery(gid)) gid = Mystery;
    for (const Kind& kind : kinds)
        if (kind.gid == gid) return &kind;
    return nullptr;
}

}  // namespace

SGGimmick* SGGimmick::create(GimmickGID kind, const Value& properties, BoardType board) {
    const Kind* known = kindOf(kind);
    return known && board >= known->from ? known->build(kind, properties) : nullptr;
}

SGGimmick::SGGimmick(GimmickGID kind, const Value& properties, const std::string& layout, float height)
    : BaseCsb(layout, layout.empty() ? make<Node>() : nullptr), _kind(kind), _properties(properties), _height(height) {}

bool SGGimmick::init() {
    BaseCsb::init();
    getCsb()->setY(_height);
    return true;
}

void SGGimmick::startWaitAnimation() {
    if (!getCsbName().empty()) playAnimation("wait", true);
}

void SGGimmick::startEffect() {
    if (!getCsbName().empty()) {
        _isShown = false;
        playAnimation("out");
    }
    tellBoard();
}

void SGGimmick::tellBoard() {
    auto& event = kindOf(_kind)->event;
    if (!isHeard(event)) return dispatchEvent(GameEvent::onSquareIgnored);
    dispatchEvent(event, getEffect());
}

Value SGGimmick::getEffect() const {
    Value::Map values;
    for (const char* name : kindOf(_kind)->values)
        if (!property(name).isNull()) values[name] = property(name);
    return values;
}

void SGGimmick::show() {
    if (_isShown || getCsbName().empty()) return;
    playAnimation("in", false, [this] {
        _isShown = true;
        startWaitAnimation();
    });
}
