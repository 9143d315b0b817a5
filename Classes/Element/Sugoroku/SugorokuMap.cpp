#include "Element/Sugoroku/SugorokuMap.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Ad/CSAdBuilding.h"
#include "GameEvents.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/Random.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/View.h"
#include <algorithm>

using namespace engine;

// What stands further down on the board is nearer, and covers what is behind it. For drawingOrderOf(), the party and
// most objects count as 100 points further down than they are. A town does not (0), so that the party covers it.
static constexpr int behindParty = 0, besideParty = 100;

bool SugorokuMap::init() {
    if (!BoardView::init()) return false;
    _caravan = make<CharaCaravan>();
    addChild(_caravan);
    // The figures stand on the ground, like the buildings, so that nearer buildings cover them.
    for (auto& figure : _caravan->getCharaList()) ground()->addChild(figure);
    initCaravanPos();
    return true;
}

// Puts on a square what stands there, such as a town or a boss. The square itself is a flat picture on the ground:
// `place` is the middle of its lower edge, and `pictureHeight` its height.
void SugorokuMap::addObjectToSquare(IntVec2 at, const SquareInfo& square, Vec2 place, float pictureHeight) {
    auto* gimmick = SGGimmick::create(square.kind, square.properties, type());
    if (!gimmick) return;
    gimmick->setPosition(place + Vec2{0, pictureHeight / 2});  // the middle of the square's picture
    using enum CaravanDirection;
    // In a town, a raccoon waits beside the road, where the party does not cover it. Other objects ignore this. A road
    // runs either to the upper right or to the upper left: there are no other directions on the board.
    const CaravanDirection road = square.links.contains(UpperRight) ? UpperRight : UpperLeft;
    gimmick->moveBesideRoad(road);
    gimmick->startWaitAnimation();
    // The party covers a town, but stands beside most other objects.
    const int layer = squareKindOf(square.kind).isBehindParty ? behindParty : besideParty;
    ground()->addChild(gimmick, drawingOrderOf(gimmick, layer));
    _gimmicks[at] = gimmick;
}

BoardView::Ad SugorokuMap::createAd(int adNumber, const Value& properties) {
    const bool isPlaceForBuilding = adNumber > SugorokuService::sdkAdCount;
    return isPlaceForBuilding ? createAdBuilding(adNumber) : createBillboard(adNumber, properties["spot_id"]);
}

BoardView::Ad SugorokuMap::createAdBuilding(int adNumber) {
    auto ad = sugoroku()->getAdBuildingInfo(adNumber);
    if (!ad) return {};
    auto* building = make<CSAdBuilding>(*ad);
    return {building, building->getHeight() / 2};
}

// Beside the road, billboards show ads of an ad network, which knows each place by its `spotId`.
BoardView::Ad SugorokuMap::createBillboard(int adNumber, const Value& spotId) {
    constexpr float heightAboveGround = 120;
    const bool isInUse = adNumber <= sugoroku()->getNativeAdCount() && !spotId.isNull();
    if (!isInUse) return {};  // nothing stands there
    const bool isFirst = adNumber == 1;
    const auto direction = isFirst ? CSNativeAd::Direction::Right : CSNativeAd::Direction::Left;
    auto* billboard = make<CSNativeAd>(direction, spotId.asText());
    billboard->playAnimation("wait", true);
    _ads.push_back(billboard);
    return {billboard, heightAboveGround};
}

static bool isAdOnScreen(const CSNativeAd* ad) {
    const Vec2 place = ad->toWorld({});
    return place.x >= 0 && place.x <= viewSize().width && place.y >= 0 && place.y <= viewSize().height;
}

// Called when the player has moved or zoomed the board. Despite its name, this only decides which billboards react to
// taps: their ads were reported as seen when they were loaded.
void SugorokuMap::sendNativeAdIvwIfNeeded() {
    if (!parent()) return;  // not on the screen yet
    const bool isLargeEnough = parent()->scale() >= game()->getCommonParam().native_ad_imp_scale;
    for (CSNativeAd* ad : _ads) {
        const bool canBeRead = isLargeEnough && isAdOnScreen(ad);
        ad->setAdEnable(canBeRead);
    }
}

void SugorokuMap::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    for (CSNativeAd* ad : _ads) ad->getAd();
    setUpdating(true);
}

void SugorokuMap::update(float) {
    for (auto& figure : _caravan->getCharaList()) figure->setZ(drawingOrderOf(figure, besideParty));
}

// ---- The party ----

IntVec2 SugorokuMap::getCaravanPos() const { return sugoroku()->getCaravanPos(); }
CaravanDirection SugorokuMap::getCaravanDir() const { return sugoroku()->getCaravanDir(); }
void SugorokuMap::saveCaravanInfo(IntVec2 position, CaravanDirection direction) {
    sugoroku()->saveCaravanInfo(position, direction);
}

// Shows the party at its saved position: when the board opens, and after a jump to another square.
void SugorokuMap::initCaravanPos() {
    // A new version of the board may lack the party's square.
    const bool isSquareMissing = getCurrSquareGID() == GimmickGID::None;
    if (isSquareMissing) {
        _isErrorPos = true;  // event screens tell the player that the party had to move
        setStartPos();
    }
    turnPartyAlongRoad();
    _squareOfLeader = getCaravanPos();
    _caravan->initEachCharaPos(placeOf(_squareOfLeader), getCaravanDir());
    update(0);  // decides which buildings cover the figures
}

// After an update has changed the road, a party that does not look along it could never leave.
void SugorokuMap::turnPartyAlongRoad() {
    const auto& directions = Road::getEntries(grid().roadTile(getCaravanPos()));
    const bool looksAlongRoad = std::ranges::find(directions, getCaravanDir()) != directions.end();
    if (!directions.empty() && !looksAlongRoad) saveCaravanInfo(getCaravanPos(), directions.front());
}

// Called when a new version of the board lacks the party's square. Moves the party to another one, from which it can go
// on: to the nearest tunnel, as each tunnel is on a road, or else to the first square on a road.
void SugorokuMap::setStartPos() {
    const TunnelInfo* tunnel = grid().getNearestTunnelInfo(getCaravanPos());
    if (tunnel) {
        saveCaravanInfo(tunnel->at, getCaravanDir());
        return;
    }
    for (const auto& [at, square] : grid().squares()) {
        const auto& arrivals = Road::getEntries(square.roadTile);
        const bool isSquareOnRoad = !arrivals.empty() && square.kind != GimmickGID::None;
        if (!isSquareOnRoad) continue;
        saveCaravanInfo(at, arrivals.front());  // as if the party had walked there
        return;
    }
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
    const Vec2 party = center + getCaravanPosFromCenter() * scale;
    return party.x < 0 || party.x > viewSize().width || party.y < footer || party.y > viewSize().height - header;
}

// ---- The throw ----

std::optional<int> SugorokuMap::getTotalSteps() const { return player().curr_steps; }

// The party walks after a throw. Before its first steps to a new destination, the player chooses whether it goes on or
// turns back.
void SugorokuMap::moveCaravan(int steps, bool atOnce) {
    _walk = {getCaravanPos(), getCaravanDir(), steps};
    const bool isFirstThrowOfTrip = getTotalSteps() == steps;  // the total already includes this throw
    // At a junction, the player chooses one of its roads instead, for which continueWalk() stops.
    const bool isFirstDirectionOpen = isFirstThrowOfTrip && !isAtJunction();
    // `atOnce`: the party is on its way already. For example, it comes out of a tunnel.
    if (isFirstDirectionOpen && !atOnce)
        askForFirstDirection();
    else
        continueWalk();
}

// The party has not walked yet, and has all its steps left. So onCaravanStop() makes the screen show an arrow for each
// direction, and the player's choice goes to continueWalk().
void SugorokuMap::askForFirstDirection() {
    _isFirstDirectionDue = true;
    onCaravanStop();
}

// The party walks until no steps are left, or until a junction, a tunnel or a square stops it. `choice`: the direction
// that the player has just chosen, if any.
void SugorokuMap::continueWalk(Indication choice) {
    showGimmickAfterDeparture();        // the square's object, which has made room for the party, appears again
    _isFirstDirectionDue = false;       // the player has chosen the trip's first direction, or need not choose
    _squareOfLeader = getCaravanPos();  // follows the figures during the walk, for the distance to the destination
    // `_walk` tells where the party is, and how many steps are left. The party may have moved since its last steps, by
    // a square's effect.
    _walk.at = _squareOfLeader;
    _walk.direction = getCaravanDir();
    // Moves `_walk` to the party's next stop, and returns the way there.
    const std::vector<MoveActionInfo> legs = grid().continueWalk(_walk, choice);
    saveCaravanInfo(_walk.at, _walk.direction);
    showWalk(legs);  // the figures follow
}

// The player sees the party walk to its new position, which is already saved. `legs`: the straight parts of the way.
void SugorokuMap::showWalk(const std::vector<MoveActionInfo>& legs) {
    const bool entersTunnel = !legs.empty() && Road::leadsIntoTunnel(legs.back().endTile, legs.back().direction);
    const CharaCaravan::LeaderWalk walk = _caravan->moveSquare(
        legs, /*onSquare=*/[this] { onSquareReached(); },
        /*onStop=*/[this, entersTunnel] { onWalkEnded(entersTunnel); });
    if (entersTunnel) scheduleNextBoard(walk.seconds);  // the one on the other side of the tunnel
    onCaravanMove(walk.cameraMoves);                    // the view follows the party
}

void SugorokuMap::onSquareReached() {
    _squareOfLeader = _squareOfLeader + Road::stepOf(_caravan->getDirection());
    dispatchEvent(GameEvent::updateDistanceToGoal);
}

void SugorokuMap::onWalkEnded(bool isInTunnel) {
    _squareOfLeader = getCaravanPos();
    if (!isInTunnel) onCaravanStop();  // after a tunnel, the party walks on
}

// The square's object may have disappeared when the party arrived.
void SugorokuMap::showGimmickAfterDeparture() {
    constexpr float secondsToLeave = 1;
    SGGimmick* gimmick = getGimmickAtCaravan();
    if (gimmick) scheduleOnce(gimmick, "gimmickShowDelay", secondsToLeave, [gimmick] { gimmick->show(); });
}

// Begins early, as the screen must be dark when the party arrives.
void SugorokuMap::scheduleNextBoard(float secondsUntilArrival) {
    constexpr float secondsToDarken = 0.75f;
    const float delay = std::max(secondsUntilArrival - secondsToDarken, 0.f);
    scheduleOnce(this, "changeMap", delay, [] { dispatchEvent(GameEvent::changeMap); });
}

// Where the arrow for this direction stands, seen from the party.
static Vec2 getArrowOffset(CaravanDirection direction) {
    switch (direction) {
    case CaravanDirection::UpperLeft: return {-180, 72};
    case CaravanDirection::UpperRight: return {150, 80};
    case CaravanDirection::LowerLeft: return {-190, -122};
    case CaravanDirection::LowerRight: return {135, -124};
    }
    return {};
}

static std::vector<Indication> getChoices(int roadTile) {
    if (Road::isJunction(roadTile)) return Road::getIndicationList(roadTile);
    // Elsewhere, Road::getNextDirection() reads Left and Right like this.
    constexpr Indication goOn = Indication::Left, turnBack = Indication::Right;
    return {goOn, turnBack};
}

// An Indication, such as Left, is seen from the walking party; a CaravanDirection is one on the screen.
std::vector<CaravanArrowInfo> SugorokuMap::getArrows() const {
    const int roadTile = grid().roadTile(getCaravanPos());
    std::vector<CaravanArrowInfo> arrows;
    for (Indication choice : getChoices(roadTile)) {
        const CaravanDirection direction = Road::getNextDirection(roadTile, _walk.direction, choice);
        arrows.push_back({choice, direction, getArrowOffset(direction)});
    }
    return arrows;
}

std::optional<int> SugorokuMap::getDistanceToGoal() const {
    return game()->getSugorokuMapSvc()->getDistanceToGoal(getAreaId(), _squareOfLeader, _caravan->getDirection(),
                                                          /*mayTurnBack=*/_isFirstDirectionDue);
}

// ---- Squares ----

SGGimmick* SugorokuMap::getGimmickAtCaravan() const {
    auto found = _gimmicks.find(getCaravanPos());
    return found == _gimmicks.end() ? nullptr : found->second;
}

bool SugorokuMap::showGimmickActionIfNeeded() {
    SGGimmick* gimmick = getGimmickAtCaravan();
    if (!gimmick || !squareKindOf(gimmick->getType()).hasEffect()) return false;
    gimmick->startEffect();
    return true;
}

void SugorokuMap::showGimmickActionAfterEvent() {
    if (SGGimmick* gimmick = getGimmickAtCaravan()) gimmick->startEffectAfterEvent();
}

// A mystery square can carry the party to any of these squares.
std::vector<IntVec2> SugorokuMap::getWarpTargets() const {
    std::vector<IntVec2> targets;
    for (const auto& [at, gimmick] : _gimmicks) {
        const bool canBeTarget = squareKindOf(gimmick->getType()).isWarpTarget && !grid().isGoal(at);
        const bool isOnRoad = !Road::getEntries(grid().roadTile(at)).empty();
        const bool isPartyThere = at == getCaravanPos();
        if (canBeTarget && isOnRoad && !isPartyThere) targets.push_back(at);
    }
    return targets;
}

// A mystery square can carry the party to a random other square.
void SugorokuMap::moveCaravanToRandomPos() {
    // Squares in full columns are less likely, else the party would mostly get to the crowded parts.
    std::map<int, int> squaresInColumn;
    for (const auto& [at, square] : grid().squares()) ++squaresInColumn[at.x];
    auto weightOf = [&squaresInColumn](IntVec2 at) { return 1.0 / squaresInColumn[at.x]; };
    const std::vector<IntVec2> targets = getWarpTargets();
    const IntVec2* target = Random::oneByWeight(targets, weightOf);
    if (!target) return;
    // Turns the party as if it had walked there.
    const CaravanDirection direction = *Random::oneOf(Road::getEntries(grid().roadTile(*target)));
    saveCaravanInfo(*target, direction);  // initCaravanPos() shows the party there later
}
