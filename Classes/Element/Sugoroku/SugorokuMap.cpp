#include "Element/Sugoroku/SugorokuMap.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Ad/CSAdBuilding.h"
#include "GameEvents.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/Draw.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/View.h"
#include <algorithm>

using namespace engine;

static constexpr int beforeItsSquare = 100;

bool SugorokuMap::init() {
    if (!BoardView::init()) return false;
    _caravan = make<CharaCaravan>();
    addChild(_caravan);
    for (auto& figure : _caravan->getCharaList()) ground()->addChild(figure);
    initCaravanPos();
    return true;
}

void SugorokuMap::fillSquare(IntVec2 at, const SquareInfo& square, Vec2 place, float height) {
    auto* gimmick = SGGimmick::create(square.kind, square.properties, type());
    if (!gimmick) return;
    gimmick->setPosition(place + Vec2{0, height / 2});
    gimmick->keepOffRoad(square.links.contains(CaravanDirection::UpperRight));
    gimmick->startWaitAnimation();
    ground()->addChild(gimmick, depthOf(gimmick, squareKindOf(square.kind).isBehindParty ? 0 : beforeItsSquare));
    _gimmicks[at] = gimmick;
}

// The first slots are billboards that an ad network fills; `spot_id` tells the network the kind of place. The other
// slots show ad buildings from the master data.
BoardView::Ad SugorokuMap::makeAd(int slot, const Value& properties) {
    constexpr float billboardLegs = 120;
    if (slot > SugorokuService::sdkAdCount) {
        auto ad = sugoroku()->getAdBuildingInfo(slot);
        if (!ad) return {};
        auto* building = make<CSAdBuilding>(*ad);
        return {building, building->getHeight() / 2};
    }
    const Value& spot = properties["spot_id"];
    if (slot > sugoroku()->getNativeAdCount() || spot.isNull()) return {};
    auto* billboard =
        make<CSNativeAd>(slot == 1 ? CSNativeAd::Direction::Right : CSNativeAd::Direction::Left, spot.asText());
    billboard->playAnimation("wait", true);
    return {_ads.emplace_back(billboard), billboardLegs};
}

void SugorokuMap::sendNativeAdIvwIfNeeded() {
    if (!parent()) return;
    const float least = game()->getCommonParam().native_ad_imp_scale;
    for (CSNativeAd* ad : _ads) {
        Vec2 place = ad->toWorld({});
        bool isOnScreen = place.x >= 0 && place.x <= viewSize().width && place.y >= 0 && place.y <= viewSize().height;
        ad->setAdEnable(isOnScreen && parent()->scale() >= least);
    }
}

void SugorokuMap::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    for (CSNativeAd* ad : _ads) ad->getAd();
    setUpdating(true);
}

void SugorokuMap::update(float) {
    for (auto& figure : _caravan->getCharaList()) figure->setZ(depthOf(figure, beforeItsSquare));
}

// ---- The party ----

IntVec2 SugorokuMap::getCaravanPos() const { return sugoroku()->getCaravanPos(); }
CaravanDirection SugorokuMap::getCaravanDir() const { return sugoroku()->getCaravanDir(); }
void SugorokuMap::saveCaravanInfo(IntVec2 position, CaravanDirection direction) {
    sugoroku()->saveCaravanInfo(position, direction);
}

void SugorokuMap::initCaravanPos() {
    if (getCurrSquareGID() == GimmickGID::None) {
        _isErrorPos = true;
        setStartPos();
    }
    faceAlongRoad();
    _passing = getCaravanPos();
    _caravan->initEachCharaPos(placeOf(_passing), getCaravanDir());
    update(0);
}

// A party that looks off the road, which may run another way since the board has changed, could never leave its square.
void SugorokuMap::faceAlongRoad() {
    const auto& ways = Road::getEntries(grid().roadGid(getCaravanPos()));
    if (!ways.empty() && std::ranges::find(ways, getCaravanDir()) == ways.end())
        saveCaravanInfo(getCaravanPos(), ways.front());
}

void SugorokuMap::setStartPos() {
    if (const TunnelInfo* tunnel = grid().getNearestTunnelInfo(getCaravanPos()))
        return saveCaravanInfo(tunnel->at, getCaravanDir());
    for (const auto& [at, square] : grid().squares())
        if (const auto& entries = Road::getEntries(square.roadGid); !entries.empty() && square.kind != GimmickGID::None)
            return saveCaravanInfo(at, entries.front());
}

GimmickGID SugorokuMap::getCurrSquareGID() const {
    const SquareInfo* here = grid().square(getCaravanPos());
    return here ? here->kind : GimmickGID::None;
}

Vec2 SugorokuMap::getCaravanPosFromCenter() const {
    return _caravan->getRealPosition() - Vec2{size().width / 2, size().height / 2};
}

bool SugorokuMap::isCaravanOutOfScreen(Vec2 center, float scale) const {
    constexpr float header = 180, footer = 300;
    Vec2 place = center + getCaravanPosFromCenter() * scale;
    return place.x < 0 || place.x > viewSize().width || place.y < footer || place.y > viewSize().height - header;
}

// ---- The throw ----

std::optional<int> SugorokuMap::getStepsOfTrip() const { return player().curr_steps; }

void SugorokuMap::moveCaravan(int steps, bool atOnce) {
    _walk = {getCaravanPos(), getCaravanDir(), steps};
    _walk.opensTrip = !atOnce && getStepsOfTrip() == steps && !isAtJunction();
    if (_walk.opensTrip)
        onCaravanStop();
    else
        continueWalk();
}

void SugorokuMap::continueWalk(Indication choice) {
    if (auto* gimmick = gimmickAtCaravan()) scheduleOnce(gimmick, "gimmickShowDelay", 1, [=] { gimmick->show(); });
    // Start from the stored position: a square's effect may have moved the party meanwhile.
    _walk.at = _passing = getCaravanPos();
    _walk.direction = getCaravanDir();
    _walk.choice = choice;
    _walk.opensTrip = false;
    auto legs = grid().walkOn(_walk);
    saveCaravanInfo(_walk.at, _walk.direction);

    bool entersTunnel = !legs.empty() && Road::leadsIntoTunnel(legs.back().endGid, legs.back().direction);
    _caravan->moveSquare(
        legs,
        [this] {
            _passing = _passing + Road::stepOf(_caravan->getDirection());
            dispatchEvent(GameEvent::updateDistanceToGoal);
        },
        [this, entersTunnel] {
            _passing = getCaravanPos();
            if (!entersTunnel) onCaravanStop();  // after a tunnel the walk continues
        });
    if (entersTunnel) {
        constexpr float untilDark = 0.75f;
        scheduleOnce(this, "changeMap", std::max(_caravan->getSecondsToWalk() - untilDark, 0.f),
                     [] { dispatchEvent(GameEvent::changeMap); });
    }
    onCaravanMove(_caravan->getCameraMoves());
}

std::vector<CaravanArrowInfo> SugorokuMap::getArrows() const {
    constexpr Vec2 offsets[] = {{-180, 72}, {150, 80}, {-190, -122}, {135, -124}};
    int gid = grid().roadGid(getCaravanPos());
    auto choices =
        Road::isJunction(gid) ? Road::getIndicationList(gid) : std::vector{Indication::Left, Indication::Right};
    std::vector<CaravanArrowInfo> arrows;
    for (Indication choice : choices) {
        CaravanDirection way = Road::getNextDirection(gid, _walk.direction, choice);
        arrows.push_back({choice, way, offsets[static_cast<int>(way)]});
    }
    return arrows;
}

std::optional<int> SugorokuMap::getDistanceToGoal() const {
    return game()->getSugorokuMapSvc()->getDistanceToGoal(getAreaId(), _passing, _caravan->getDirection(),
                                                          _walk.opensTrip);
}

// ---- Squares ----

SGGimmick* SugorokuMap::gimmickAtCaravan() const {
    auto found = _gimmicks.find(getCaravanPos());
    return found == _gimmicks.end() ? nullptr : found->second;
}

bool SugorokuMap::showGimmickActionIfNeeded() {
    SGGimmick* gimmick = gimmickAtCaravan();
    if (!gimmick || !squareKindOf(gimmick->getType()).hasEffect()) return false;
    gimmick->startEffect();
    return true;
}

void SugorokuMap::showGimmickActionAfterEvent() {
    if (SGGimmick* gimmick = gimmickAtCaravan()) gimmick->startEffectAfterEvent();
    dispatchEvent(GameEvent::updateYen);
}

void SugorokuMap::moveCaravanToRandomPos() {
    std::vector<IntVec2> places;
    for (auto& [at, gimmick] : _gimmicks)
        if (at != getCaravanPos() && squareKindOf(gimmick->getType()).isWarpTarget && !grid().isGoal(at) &&
            !Road::getEntries(grid().roadGid(at)).empty())
            places.push_back(at);
    // Each column of the board has the same chance, which its squares share.
    std::map<int, int> squaresInColumn;
    for (const auto& [at, square] : grid().squares()) ++squaresInColumn[at.x];
    const IntVec2* place = Draw::weighted(places, [&](IntVec2 at) { return 1.0 / squaresInColumn[at.x]; });
    if (!place) return;
    saveCaravanInfo(*place, *Draw::any(Road::getEntries(grid().roadGid(*place))));
}
