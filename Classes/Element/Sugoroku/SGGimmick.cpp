#include "Element/Sugoroku/SGGimmick.h"
#include "Csb/Common/Party/SubChara.h"
#include "DataModel/Board/MysterySquareEntity.h"
#include "Element/Sugoroku/DungeonBossChara.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/Squares.h"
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

// The file with what stands on a square of the event's board, such as "e001_Dice_item.csb". In a dungeon, the start
// square looks different on each map: "e001_Dice_start_02.csb".
std::string eventSquareLayout(GimmickGID gid) {
    using PWUtils::StringUtil::padded;
    const int event = events()->getPlayedEventId();
    std::string layout = "e" + padded(event, 3) + squareKindOf(gid).layout;
    if (gid == EventStart && dungeon()->isInDungeonMap())
        layout += "_" + padded(dungeon()->getCurrStartSquareId(event), 2);
    return layout + ".csb";
}

std::string layoutOf(GimmickGID gid) {
    if (CommonService::isLowMode()) return "";  // draws only the square's picture
    const bool isOnlyInEvents = squareKindOf(gid).from != BoardType::Main;
    return isOnlyInEvents ? eventSquareLayout(gid) : squareKindOf(gid).layout;
}

// A square that gives money: coins rain down.
class LuckyGimmick : public SGGimmick {
public:
    explicit LuckyGimmick(const Value& properties) : SGGimmick(Lucky, properties, layoutOf(Lucky)) {}

    bool init() override {
        SGGimmick::init();
        for (Node* coins : findCoins()) coins->setVisible(false);
        return true;
    }

    void startEffectAfterEvent() override {
        sounds()->playEffect(Sound::lucky);
        if (CommonService::isLowMode()) return;
        playAnimation("GET");
        fireAfterFrameCount(25, [this] {
            for (Node* coins : findCoins()) {
                coins->setVisible(true);
                if (auto* particles = dynamic_cast<Particles*>(coins)) particles->restart();
            }
        });
    }

private:
    std::vector<Node*> findCoins() const { return findMatching(getCsb(), "Particle_[0-9]+"); }
};

// A square with a random effect. The board's file can set how likely each one is.
class MysteryGimmick : public SGGimmick {
public:
    using SGGimmick::SGGimmick;

protected:
    Value getEffectPayload() const override {
        using Effect = MysterySquareEntity;
        Value::Map weights;
        for (const char* effect : {Effect::walk, Effect::stop, Effect::chance, Effect::warp, Effect::otherArea}) {
            if (!property(effect).isNull()) weights[effect] = property(effect);
        }
        return Value::Map{{"gid", static_cast<int>(getType())}, {"isStepCountLeft", false}, {"probList", weights}};
    }
};

// A town, with a raccoon that welcomes the party.
class GoalGimmick : public SGGimmick {
public:
    explicit GoalGimmick(const Value& properties) : SGGimmick(Goal, properties, squareKindOf(Goal).layout) {}

    bool init() override {
        SGGimmick::init();
        const DestinationEntity town = sugoroku()->getDestInfo(property("dest_id").asInt());
        if (town.id != 0)
            need<Sprite>(getCsb(), "trout_town/trout_town_1_2/trout_town_1_2_0")->setPicture(town.image_path);
        _raccoon = make<SubChara>(SubCharaType::First);
        _raccoon->setScale(0.37f);
        _raccoon->playMapIdleAnimation();
        addChild(_raccoon);
        return true;
    }

    // On this side, the party does not cover the raccoon.
    void moveBesideRoad(CaravanDirection road) override {
        const float side = road == CaravanDirection::UpperRight ? -110.f : 110.f;
        _raccoon->setPosition({side, 80});
    }

    void startWaitAnimation() override { playAnimation(isDestination() ? "wait_2" : "wait", true); }

    void startEffect() override {
        if (isDestination()) sounds()->playEffect(Sound::goalSquare);
        playAnimation(isDestination() ? "GET_2" : "GET");
        _raccoon->playMapRewardAnimation([this] { dispatchEffect(); });
    }

private:
    bool isDestination() const { return sugoroku()->isGoal(property("dest_id").asInt()); }

    SubChara* _raccoon = nullptr;
};

// A tunnel's signboard names the area on the other side.
class TunnelGimmick : public SGGimmick {
public:
    explicit TunnelGimmick(const Value& properties) : SGGimmick(Tunnel, properties) {}

    bool init() override {
        SGGimmick::init();
        if (CommonService::isLowMode()) return true;
        const auto area = sugoroku()->getAreaInfo(property("area_id").asInt());
        if (area.id != 0) addSignboard(area.signboard_path);
        return true;
    }
    void startEffect() override {}

private:
    void addSignboard(const std::string& pictures) {
        constexpr struct {
            const char *direction, *ending;
            Vec2 place;
        } signboards[] = {{"右上", "_01.png", {200, 390}},
                          {"右下", "_02.png", {500, -30}},
                          {"左下", "_03.png", {-500, -30}},
                          {"左上", "_04.png", {-200, 390}}};
        for (const auto& signboard : signboards) {
            if (property("direction").asText() != signboard.direction) continue;
            auto* sprite = make<Sprite>(pictures + signboard.ending);
            if (!sprite) continue;
            sprite->setPosition(signboard.place);
            addChild(sprite);
        }
    }
};

// Introduces the boss before the battle.
class BossGimmick : public SGGimmick {
public:
    using SGGimmick::SGGimmick;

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

}  // namespace

// The object on a square. It starts the square's effect when the party stops there.
SGGimmick* SGGimmick::create(GimmickGID square, const Value& properties, BoardType board) {
    const SquareKind& kind = squareKindOf(square);
    if (!kind.isOn(board)) return nullptr;  // such as a boss outside of dungeons
    switch (square) {
    case Lucky: return make<LuckyGimmick>(properties);
    case Goal: return make<GoalGimmick>(properties);
    case Tunnel: return make<TunnelGimmick>(properties);
    case DungeonMiddleBoss:
    case DungeonLargeBoss: return make<BossGimmick>(square, properties);
    case Mystery:
    case CharaMystery1:
    case CharaMystery2:
    case CharaMystery3:
    case CharaMystery4:
    case CharaMystery5:
    case CharaMystery6: return make<MysteryGimmick>(square, properties);
    default: return kind.hasEffect() ? make<SGGimmick>(square, properties, layoutOf(square)) : nullptr;
    }
}

SGGimmick::SGGimmick(GimmickGID square, const Value& properties, const std::string& layout)
    : BaseCsb(layout, layout.empty() ? make<Node>() : nullptr), _gid(square), _properties(properties) {}

bool SGGimmick::init() {
    BaseCsb::init();
    getCsb()->setY(squareKindOf(_gid).height);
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
    dispatchEffect();
}

void SGGimmick::dispatchEffect() { dispatchEvent(squareKindOf(_gid).effect, getEffectPayload()); }

void SGGimmick::show() {
    if (_isShown || getCsbName().empty()) return;
    playAnimation("in", false, [this] {
        _isShown = true;
        startWaitAnimation();
    });
}
