#include "Element/Sugoroku/SGGimmick.h"
#include "Csb/Common/Party/SubChara.h"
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

struct Kind {
    GimmickGID first, last;
    const char* layout;  // "": the square's picture is enough
    float height;        // how high above the square the layout stands
    Event<Value> event;
    std::vector<const char*> values;  // the square's properties that go into the event's payload
    BoardType from = BoardType::Land;
};

const Kind* kindOf(GimmickGID gid) {
    static const Kind kinds[] = {
        {Lucky, Lucky, "MapTip_01.csb", 15, GameEvent::startLuckyEffect, {"category", "earnings"}},
        {Dice, Dice, "MapTip_03.csb", 12, GameEvent::startDiceEffect, {}},
        {Quize, Quize, "MapTip_04.csb", 20, GameEvent::startQuizeEffect, {}},
        {CharaMystery1, CharaMystery6, "", 0, GameEvent::startMysteryEffect, {"A", "S", "D", "W", "WA"}},
        {Mystery, Mystery, "", 0, GameEvent::startMysteryEffect, {"A", "S", "D", "W", "WA"}},
        {Goal, Goal, "MapTip_02.csb", 40, GameEvent::startGoalEffect, {"dest_id"}},
        {Tunnel, Tunnel, "", 0, {""}, {}},
        {Video, Video, "MapTip_05.csb", 12, GameEvent::startVideoEffect, {"reward_type", "earnings"}},
        {EventItem,
         EventItem,
         "_Dice_item",
         20,
         GameEvent::startEventItemEffect,
         {"category", "earnings"},
         BoardType::Event},
        {EventStart, EventStart, "_Dice_start", 20, GameEvent::startEventStartPointEffect, {}, BoardType::Event},
        {DungeonMiddleBoss, DungeonMiddleBoss, "", 0, GameEvent::startDungeonMiddleBossEffect, {}, BoardType::Dungeon},
        {DungeonLargeBoss, DungeonLargeBoss, "", 0, GameEvent::startDungeonLargeBossEffect, {}, BoardType::Dungeon},
    };
    for (const Kind& kind : kinds)
        if (gid >= kind.first && gid <= kind.last) return &kind;
    return nullptr;
}

class LuckyGimmick : public SGGimmick {
public:
    LuckyGimmick(const Value& properties, const std::string& layout) : SGGimmick(Lucky, properties, layout) {}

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

// A town, with the raccoon who always stands in front of it.
class GoalGimmick : public SGGimmick {
public:
    explicit GoalGimmick(const Value& properties) : SGGimmick(Goal, properties, "MapTip_02.csb") {}

    bool init() override {
        SGGimmick::init();
        if (auto town = sugoroku()->getDestInfo(property("dest_id").asInt()); town.id != 0)
            need<Sprite>(getCsb(), "trout_town/trout_town_1_2/trout_town_1_2_0")->setPicture(town.image_path);
        _raccoon = make<SubChara>(SubCharaType::First);
        _raccoon->setScale(0.37f);
        _raccoon->setPosition({-110, getCsb()->position().y - 45});  // beside the square, where he hides nobody
        _raccoon->waitOnMap();
        addChild(_raccoon);
        return true;
    }

    void startWaitAnimation() override { playAnimation(isDestination() ? "wait_2" : "wait", true); }

    void startEffect() override {
        if (isDestination()) sounds()->playEffect(Sound::goalSquare);
        playAnimation(isDestination() ? "GET_2" : "GET");
        _raccoon->cheerOnMap([this] { SGGimmick::startEffect(); });
    }

private:
    bool isDestination() const { return sugoroku()->isGoal(property("dest_id").asInt()); }

    SubChara* _raccoon = nullptr;
};

// A tunnel, with a signboard that names the area on the other side.
class TunnelGimmick : public SGGimmick {
public:
    explicit TunnelGimmick(const Value& properties) : SGGimmick(Tunnel, properties, "") {}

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
    BossGimmick(GimmickGID kind, const Value& properties) : SGGimmick(kind, properties, "") {}

    bool init() override {
        SGGimmick::init();
        if (auto* boss = make<DungeonBossChara>(events()->getOpenEventId())) {
            boss->setScale(0.37f);
            addChild(boss);
        }
        return true;
    }
    void startEffectAfterEvent() override { dispatchEvent(GameEvent::moveToDiceBattleScene); }
};

// The layout that the open event supplies for the gimmicks on its board.
std::string layoutOfEvent(GimmickGID kind, const std::string& name) {
    using PWUtils::StringUtil::padded;
    int event = events()->getOpenEventId();
    std::string layout = "e" + padded(event, 3) + name;
    if (kind == EventStart && dungeon()->isInDungeonMap(event))
        layout += "_" + padded(dungeon()->getCurrStartSquareId(event), 2);
    return layout + ".csb";
}

}  // namespace

SGGimmick* SGGimmick::create(GimmickGID kind, const Value& properties, BoardType board) {
    struct Ordinary : SGGimmick {
        Ordinary(GimmickGID kind, const Value& properties, const std::string& layout)
            : SGGimmick(kind, properties, layout) {}
    };
    const Kind* known = kindOf(kind);
    if (!known || board < known->from) return nullptr;
    if (kind == Goal) return make<GoalGimmick>(properties);
    if (kind == Tunnel) return make<TunnelGimmick>(properties);
    if (kind == DungeonMiddleBoss || kind == DungeonLargeBoss) return make<BossGimmick>(kind, properties);
    std::string layout = known->from == BoardType::Event ? layoutOfEvent(kind, known->layout) : known->layout;
    if (CommonService::isLowMode()) layout.clear();
    if (kind == Lucky) return make<LuckyGimmick>(properties, layout);
    return make<Ordinary>(kind, properties, layout);
}

SGGimmick::SGGimmick(GimmickGID kind, const Value& properties, std::string layout)
    : BaseCsb(layout, layout.empty() ? make<Node>() : nullptr), _kind(kind), _properties(properties) {}

bool SGGimmick::init() {
    BaseCsb::init();
    getCsb()->setY(kindOf(_kind)->height);
    return true;
}

void SGGimmick::startWaitAnimation() {
    if (!getCsbName().empty()) playAnimation("wait", true);
}

void SGGimmick::startEffect() {
    const Kind* kind = kindOf(_kind);
    if (!getCsbName().empty() && _kind != Goal) {
        _isShown = false;
        playAnimation("out");
    }
    Value::Map values;
    for (const char* name : kind->values)
        if (!property(name).isNull()) values[name] = property(name);
    if (_kind == Mystery || isCharaMystery(_kind))
        values = {{"gid", static_cast<int>(_kind)}, {"isStepCountLeft", false}, {"probList", Value(values)}};
    dispatchEvent(kind->event, Value(values));
}

void SGGimmick::show() {
    if (_isShown || getCsbName().empty()) return;
    playAnimation("in", false, [this] {
        _isShown = true;
        startWaitAnimation();
    });
}
