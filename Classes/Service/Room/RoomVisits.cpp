// RoomService: the plan of visits, that is who comes, when, and for how long.
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Rows.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Room/Seats.h"
#include "Utils/Draw.h"
#include "Utils/TimeUtil.h"
#include <cmath>

using namespace PWUtils;
using TimeUtil::getNow;

static bool happens(double percent) { return MathUtil::getRandom_0_1() * 100 <= percent; }
static float priceOf(const VisitCharaDTO& visit) {
    return static_cast<float>(std::max(visit.leaveAt - visit.visitAt, 0L)) * visit.master.steal_money_rate;
}

// The main character who wears these clothes; 0 when they are unknown or belong to nobody of the six.
static int wearerOf(int clothesId) {
    int wearer = rowOrBlank<ClothesEntity>(clothesId).chara_id;
    return wearer >= 1 && wearer <= std::ssize(game()->_playerCharaList) ? wearer : 0;
}

// ---- The places for visitors ----

bool RoomService::init() {
    _history.load();
    std::vector<PlayerFurnitureEntity> placed;
    for (const auto& [id, piece] : furnishings()->getPlayerFurnitureEntityList())
        if (piece.isInUse) placed.push_back(piece);
    addVisits(placed);
    for (PlayerVisitCharaEntity& plan : allRows<PlayerVisitCharaEntity>()) {
        VisitCharaDTO* visit = findVisit(plan.player_furniture_id, plan.visit_chara_id);
        if (!visit) continue;
        plan.room_id = visit->room_id;
        static_cast<PlayerVisitCharaEntity&>(*visit) = plan;
    }
    return true;
}

void RoomService::addVisits(const std::vector<PlayerFurnitureEntity>& pieces) {
    const auto& visitors = allRows<VisitCharaEntity>();
    for (const PlayerFurnitureEntity& piece : pieces) {
        bool isAlone = rowOrBlank<FurnitureEntity>(piece.furniture_id).is_alone;
        for (const VisitCharaEntity& visitor : visitors) {
            if (visitor.furniture_id != piece.furniture_id) continue;
            VisitCharaDTO visit;
            visit.room_id = piece.room_id;
            visit.player_furniture_id = piece.id;
            visit.visit_chara_id = visitor.id;
            visit.master = visitor;
            visit.charaId = wearerOf(visitor.clothes_id);
            visit.isAlone = isAlone;
            _visits.push_back(visit);
        }
    }
}

void RoomService::removeVisits(const std::vector<int>& pieceIds) {
    std::erase_if(_visits, [&](auto& visit) { return std::ranges::count(pieceIds, visit.player_furniture_id) > 0; });
}

VisitCharaDTO* RoomService::findVisit(int pieceId, int visitCharaId) {
    auto visit = std::ranges::find_if(_visits, [=](const VisitCharaDTO& visit) {
        return visit.player_furniture_id == pieceId && visit.visit_chara_id == visitCharaId;
    });
    return visit == _visits.end() ? nullptr : &*visit;
}

std::vector<VisitCharaDTO> RoomService::getVisitCharaDtoList(int pieceId) const {
    auto visits = _visits;
    std::erase_if(visits, [=](const VisitCharaDTO& visit) { return visit.player_furniture_id != pieceId; });
    return visits;
}

bool RoomService::isOccupied(int pieceId, long now) const {
    return std::ranges::any_of(_visits, [=](const VisitCharaDTO& visit) {
        return visit.player_furniture_id == pieceId && visit.validateVisitPlan(now);
    });
}

Seats RoomService::getFreeSeats(const VisitCharaDTO& visit, long now) const {
    Seats seats(furnishings()->getFurnitureDTO(visit.master.furniture_id).value_or(FurnitureDTO()));
    for (const VisitCharaDTO& other : _visits)
        if (other.player_furniture_id == visit.player_furniture_id && other.validateVisitPlan(now))
            seats.remove(other.position);
    return seats;
}

bool RoomService::isVisitCharaUnlocked(const VisitCharaDTO& visit, long now) const {
    return game()->isUnlockedZutaCommon(visit.master, now);
}

void RoomService::savePlayerVisitCharaInfo() const {
    std::vector<PlayerVisitCharaEntity> rows(_visits.begin(), _visits.end());
    for (int id = 0; PlayerVisitCharaEntity & row : rows) row.id = ++id;
    PlayerDAO<PlayerVisitCharaEntity>::getInstance()->insertMultipleRecords(rows, true);
}

void RoomService::savePlayerRoomInfo() const {
    Transaction together;
    game()->savePlayerRoomData();
    savePlayerVisitCharaInfo();
    together.commit();
}

// ---- Planning ----

// Only a wrong clock plans so far ahead.
static bool dropVisitsFarAhead(std::vector<VisitCharaDTO>& visits, long now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    bool isAnyDropped = false;
    for (VisitCharaDTO& visit : visits) {
        const int longestWait = visit.isSubChara() ? rules.sub_chara_visit_wait_max : rules.chara_visit_wait_max;
        if (visit.visitAt <= now + longestWait && visit.nextCheckAt <= now + visit.master.interval) continue;
        visit.resetPlan();
        isAnyDropped = true;
    }
    return isAnyDropped;
}

void RoomService::updateVisitPlan() { updateVisitPlan(getNow()); }

void RoomService::updateVisitPlan(long now) {
    if (!common()->isMainTutorialFinished()) return;
    Transaction together;
    Draw::shuffle(_visits);  // so that nobody always comes first
    bool isChanged = dropVisitsFarAhead(_visits, now);
    isChanged |= checkOutOverStayer(now);
    _availableMoney = calculateAvailableMoney(now);
    game()->_playerRoomList.forEach([&](PlayerRoomEntity& room) {
        if (!room.isLocked) isChanged |= updateSubCharaVisitPlan(room, now);
    });
    isChanged |= updateCharaVisitPlan(now, false);
    if (isChanged) savePlayerRoomInfo();
    together.commit();
}

void RoomService::updateTutorialVisitPlan() {
    constexpr int firstRoom = 1;
    _availableMoney = player().yen;
    updateCharaVisitPlan(getNow(), true);
    addPlayerClothesIfInStay(firstRoom);
    savePlayerRoomInfo();
}

bool RoomService::checkOutOverStayer(long now) {
    bool isAnybodyOver = false;
    for (VisitCharaDTO& visit : _visits) {
        // A visitor who is no longer unlocked leaves early.
        bool isOver =
            isVisitCharaUnlocked(visit, now) ? visit.leaveAt != 0 && visit.leaveAt <= now : visit.isInStay(now);
        if (!isOver) continue;
        checkOut(visit, now);
        isAnybodyOver = true;
    }
    if (!isAnybodyOver) return false;
    game()->savePlayerData();
    _history.save();
    return true;
}

// Ends a visit: charges the money for its whole planned length, and adds love.
void RoomService::checkOut(VisitCharaDTO& visit, long now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    PlayerVisitCharaHistoryEntity told;
    told.id = _history.nextId();
    told.room_id = visit.room_id;
    told.leaveAt = now;
    if (visit.isSubChara()) {
        auto guest = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
        told.sub_chara_id = guest.id;
        told.yen = guest.steal_money;
        if (PlayerRoomEntity* room = game()->_playerRoomList.find(visit.room_id))
            room->sub_chara_next_check_at = now + rules.sub_chara_visit_interval;
    } else {
        constexpr float minutes = 1 / 60.f;
        float stay = static_cast<float>(std::max(visit.leaveAt - visit.visitAt, 0L));
        int love = static_cast<int>(std::ceil(stay * minutes * visit.master.add_love_rate));
        told.visit_chara_id = visit.visit_chara_id;
        told.chara_id = visit.charaId;
        told.clothes_id = visit.master.clothes_id;
        told.earnedLoveRate = std::min(love, rules.love_rate_max_at_once);
        told.yen = std::llround(priceOf(visit));
        if (visit.charaId > 0) game()->increaseLoveRate(visit.charaId, told.earnedLoveRate);
    }
    game()->increaseYen(-told.yen, false);
    if (told.chara_id > 0 || told.sub_chara_id > 0) _history.add(told);
    visit.resetPlan();
    visit.nextCheckAt = now;
}

std::int64_t RoomService::calculateAvailableMoney(long now) const {
    std::int64_t money = player().yen;
    for (const VisitCharaDTO& visit : _visits) {
        if (!visit.validateVisitPlan(now)) continue;
        money -= visit.isSubChara() ? rowOrBlank<SubCharaEntity>(visit.sub_chara_id).steal_money
                                    : static_cast<std::int64_t>(std::ceil(priceOf(visit)));
    }
    return std::max<std::int64_t>(money, 0);
}

// A sub character can take the place of any visitor; a room has at most one at a time.
bool RoomService::updateSubCharaVisitPlan(PlayerRoomEntity& room, long now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    bool isHere = std::ranges::any_of(_visits, [&](const VisitCharaDTO& visit) {
        return visit.room_id == room.id && visit.isSubChara() && visit.validateVisitPlan(now);
    });
    const bool isDue = now >= room.sub_chara_next_check_at ||
                       room.sub_chara_next_check_at > now + rules.sub_chara_visit_interval;  // set by a wrong clock
    if (_visits.empty() || isHere || !isDue) return false;

    room.sub_chara_next_check_at = now + rules.sub_chara_visit_interval;
    if (!happens(rules.sub_chara_visit_rate)) return true;
    std::vector<VisitCharaDTO*> places;
    for (VisitCharaDTO& visit : _visits)
        if (visit.room_id == room.id && !visit.validateVisitPlan(now) &&
            !(visit.isAlone && isOccupied(visit.player_furniture_id, now)))
            places.push_back(&visit);
    VisitCharaDTO* const* place = Draw::any(places);
    if (!place) return true;
    VisitCharaDTO& visit = **place;
    if (visit.master.set_visit_chara_id > 0 && !happens(rules.sub_chara_visit_to_set_rate)) return true;

    auto guests = rowsWhere<SubCharaEntity>([this](auto& row) { return row.steal_money <= _availableMoney; });
    const SubCharaEntity* guest = Draw::weighted(guests, [](auto& row) { return row.visit_room_factor; });
    int seat = guest ? getFreeSeats(visit, now).takeAny() : 0;
    if (!guest) room.sub_chara_next_check_at = 0;  // check again as soon as the player has money
    if (seat == 0) return true;

    visit.sub_chara_id = guest->id;
    visit.position = seat;
    visit.visitAt = now + MathUtil::getRandomInteger(rules.sub_chara_visit_wait_min, rules.sub_chara_visit_wait_max);
    visit.leaveAt = visit.visitAt + guest->visit_room_time;
    visit.isNotified = false;
    visit.unVisitfactor = 0;
    _availableMoney -= guest->steal_money;
    room.sub_chara_next_check_at = 0;
    return true;
}

// Visitors of a set come all together, to the same piece of furniture, or not at all.
std::vector<VisitCharaDTO*> RoomService::getParty(VisitCharaDTO& visit) {
    if (visit.master.set_visit_chara_id <= 0) return {&visit};
    std::vector<VisitCharaDTO*> party;
    for (VisitCharaDTO& other : _visits)
        if (other.player_furniture_id == visit.player_furniture_id &&
            other.master.set_visit_chara_id == visit.master.set_visit_chara_id)
            party.push_back(&other);
    return party;
}

bool RoomService::updateCharaVisitPlan(long now, bool isTutorial) {
    bool isChanged = false;
    auto putOff = [&](const std::vector<VisitCharaDTO*>& party, UnVisitFactor factor) {
        for (VisitCharaDTO* visit : party) {
            visit->unVisitfactor = static_cast<int>(factor);
            visit->nextCheckAt = now + visit->master.interval;
        }
        isChanged = true;
    };
    for (VisitCharaDTO& visit : _visits) {
        if (isRoomLocked(visit.room_id)) continue;
        if (!isTutorial && _availableMoney <= 0) {
            putOff({&visit}, UnVisitFactor::NoMoney);
            continue;
        }
        if (!isTutorial && (visit.validateVisitPlan(now) || visit.nextCheckAt > now)) continue;
        if (visit.isAlone && isOccupied(visit.player_furniture_id, now)) continue;

        int set = visit.master.set_visit_chara_id;
        const VisitCharaDTO* lead = set > 0 ? findVisit(visit.player_furniture_id, set) : &visit;
        if (!lead) continue;
        std::vector<VisitCharaDTO*> party = getParty(visit);
        // A member of the set, or a sub character in her place, may still be in the room.
        if (!isTutorial && std::ranges::any_of(party, [=](auto* other) { return other->validateVisitPlan(now); }))
            continue;

        UnVisitFactor factor = planVisit(party, *lead, now, isTutorial);
        if (factor != UnVisitFactor::None) {
            putOff(party, factor);
            continue;
        }
        isChanged = true;
        if (isTutorial) break;
    }
    return isChanged;
}

UnVisitFactor RoomService::planVisit(const std::vector<VisitCharaDTO*>& party, const VisitCharaDTO& lead, long now,
                                     bool isTutorial) {
    const RoomParamEntity& rules = game()->getRoomParam();
    if (!isVisitCharaUnlocked(lead, now)) return UnVisitFactor::NotUnlocked;
    if (!isTutorial && !happens(lead.master.visit_room_rate)) return UnVisitFactor::BadLuck;

    long shortest = lead.master.visit_time_min, minutes = shortest, wait = 0;
    if (!isTutorial) {
        std::int64_t price = 0;  // per minute
        for (const VisitCharaDTO* visit : party) price += std::llround(visit->master.steal_money_rate * 60);
        long longest = lead.master.visit_time_max, affordable = price > 0 ? _availableMoney / price : longest;
        if (affordable <= 0 || affordable < shortest) return UnVisitFactor::NoMoney;
        minutes = MathUtil::getRandomInteger(shortest, std::min(longest, affordable));
        wait = MathUtil::getRandomInteger(rules.chara_visit_wait_min, rules.chara_visit_wait_max);
    }

    Seats free = getFreeSeats(lead, now);
    std::vector<int> seats;
    for (const VisitCharaDTO* visit : party) seats.push_back(free.take(visit->master.position));
    if (std::ranges::count(seats, 0) > 0) return UnVisitFactor::NoSeat;

    for (std::size_t i = 0; i < party.size(); ++i) {
        VisitCharaDTO& visit = *party[i];
        visit.sub_chara_id = 0;
        visit.position = seats[i];
        visit.visitAt = now + wait;
        visit.leaveAt = visit.visitAt + minutes * 60;
        visit.isLoveFilled = visit.isNotified = false;
        visit.unVisitfactor = 0;
        _availableMoney = std::max<std::int64_t>(_availableMoney - std::llround(priceOf(visit)), 0);
    }
    return UnVisitFactor::None;
}
