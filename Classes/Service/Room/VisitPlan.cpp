#include "Service/Room/VisitPlan.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameManager.h"
#include "Service/Room/Seats.h"
#include "Utils/Draw.h"
#include "engine/base/Clock.h"
#include <algorithm>
#include <cmath>

using PWUtils::MathUtil::getRandomInteger;

static bool happens(double percent) { return PWUtils::MathUtil::getRandom_0_1() * 100 <= percent; }

static float secondsOf(const VisitCharaDTO& visit) {
    return static_cast<float>(std::max<std::int64_t>(visit.leaveAt - visit.visitAt, 0));
}
static float priceOf(const VisitCharaDTO& visit) { return secondsOf(visit) * visit.master.steal_money_rate; }

// The main character who wears these clothes; 0 when they are unknown or belong to nobody of the six.
static int wearerOf(int clothesId) {
    int wearer = rowOrBlank<ClothesEntity>(clothesId).chara_id;
    return game()->findPlayerChara(wearer) ? wearer : 0;
}

static Seats seatsAt(const VisitCharaDTO& visit) {
    return Seats(FurnitureDTO(rowOrBlank<FurnitureEntity>(visit.master.furniture_id)));
}

// Ignores missing files, so that visitors stay while these are downloaded again. Only planStay() checks them.
static bool isUnlocked(const VisitCharaDTO& visit, std::int64_t now) {
    return game()->isUnlockedZutaCommon<CommonZutaUnlockEntity>(visit.master, now);
}

// ---- The places for visitors ----

void VisitPlan::addPiece(const PlayerFurnitureEntity& piece) {
    const bool hasSubChara = std::ranges::any_of(_visits, [&piece](const VisitCharaDTO& visit) {
        return visit.room_id == piece.room_id && visit.player_furniture_id != piece.id && visit.isSubChara();
    });
    bool isNew = true;
    for (VisitCharaDTO& visit : _visits) {
        if (visit.player_furniture_id != piece.id) continue;
        visit.room_id = piece.room_id;
        if (hasSubChara && visit.isSubChara()) visit.resetPlan();  // a room has at most one
        isNew = false;
    }
    if (!isNew) return;
    bool isAlone = rowOrBlank<FurnitureEntity>(piece.furniture_id).is_alone;
    for (const VisitCharaEntity& visitor : allRows<VisitCharaEntity>()) {
        if (visitor.furniture_id != piece.furniture_id) continue;
        const int wearer = wearerOf(visitor.clothes_id);
        if (wearer == 0) continue;  // nobody would be seen, and yet cost money
        VisitCharaDTO& visit = _visits.emplace_back();
        visit.room_id = piece.room_id;
        visit.player_furniture_id = piece.id;
        visit.visit_chara_id = visitor.id;
        visit.master = visitor;
        visit.charaId = wearer;
        visit.isAlone = isAlone;
    }
}

void VisitPlan::removePieces(const std::vector<int>& pieceIds) {
    std::erase_if(_visits, [&](auto& visit) { return std::ranges::count(pieceIds, visit.player_furniture_id) > 0; });
}

void VisitPlan::restore(const std::vector<PlayerVisitCharaEntity>& planned) {
    for (const PlayerVisitCharaEntity& row : planned) {
        _lastId = std::max(_lastId, row.id);
        VisitCharaDTO* visit = find(row.player_furniture_id, row.visit_chara_id);
        if (!visit) continue;
        const int room = visit->room_id;
        static_cast<PlayerVisitCharaEntity&>(*visit) = row;
        visit->room_id = room;
        // New tables may have taken her seat away: she would not be seen, and yet cost money.
        if (visit->position > 0 && !seatsAt(*visit).has(visit->position)) visit->resetPlan();
    }
}

std::vector<PlayerVisitCharaEntity> VisitPlan::getRows() {
    for (VisitCharaDTO& visit : _visits)
        if (visit.id == 0) visit.id = ++_lastId;
    return {_visits.begin(), _visits.end()};
}

VisitCharaDTO* VisitPlan::find(int pieceId, int visitCharaId) {
    auto visit = std::ranges::find_if(_visits, [=](const VisitCharaDTO& visit) {
        return visit.player_furniture_id == pieceId && visit.visit_chara_id == visitCharaId;
    });
    return visit == _visits.end() ? nullptr : &*visit;
}

bool VisitPlan::isOccupied(int pieceId, std::int64_t now) const {
    return std::ranges::any_of(_visits, [=](const VisitCharaDTO& visit) {
        return visit.player_furniture_id == pieceId && visit.validateVisitPlan(now);
    });
}

Seats VisitPlan::getFreeSeats(const VisitCharaDTO& visit, std::int64_t now) const {
    Seats seats = seatsAt(visit);
    for (const VisitCharaDTO& other : _visits)
        if (other.player_furniture_id == visit.player_furniture_id && other.validateVisitPlan(now))
            seats.remove(other.position);
    return seats;
}

// ---- Visitors ----

VisitCharaDTO* VisitPlan::findStay(const VisitCharaDTO& shown) {
    VisitCharaDTO* planned = find(shown.player_furniture_id, shown.visit_chara_id);
    return planned && planned->visitAt == shown.visitAt ? planned : nullptr;
}

// Visitors of a set come all together, to the same piece of furniture, or not at all.
std::vector<VisitCharaDTO*> VisitPlan::getParty(VisitCharaDTO& visit) {
    if (visit.master.set_visit_chara_id <= 0) return {&visit};
    std::vector<VisitCharaDTO*> party;
    for (VisitCharaDTO& other : _visits)
        if (other.player_furniture_id == visit.player_furniture_id &&
            other.master.set_visit_chara_id == visit.master.set_visit_chara_id)
            party.push_back(&other);
    return party;
}

static void putOff(const std::vector<VisitCharaDTO*>& party, UnVisitFactor factor, std::int64_t now) {
    for (VisitCharaDTO* visit : party) {
        visit->unVisitfactor = static_cast<int>(factor);
        visit->nextCheckAt = now + visit->master.interval;
    }
}

bool VisitPlan::sendAway(const VisitCharaDTO& shown, std::int64_t now) {
    VisitCharaDTO* visit = findStay(shown);
    if (!visit) return false;
    const bool isTraveller = !visit->isSubChara();
    const auto party = isTraveller ? getParty(*visit) : std::vector{visit};
    for (VisitCharaDTO* member : party) member->resetPlan();
    if (isTraveller) putOff(party, UnVisitFactor::None, now);  // else she would be back in a minute
    return true;
}

void VisitPlan::clearRoom(int roomId) {
    for (VisitCharaDTO& visit : _visits)
        if (visit.room_id == roomId) visit.resetPlan();
}

void VisitPlan::clear() {
    for (VisitCharaDTO& visit : _visits) visit.resetPlan();
}

void VisitPlan::setNotified(int roomId, std::int64_t now) {
    for (VisitCharaDTO& visit : _visits)
        if (visit.room_id == roomId && visit.isInStay(now)) visit.isNotified = true;
}

// ---- Ending visits ----

// A visit is charged for its whole planned length.
static PlayerVisitCharaHistoryEntity billOf(const VisitCharaDTO& visit, std::int64_t now) {
    PlayerVisitCharaHistoryEntity bill;
    bill.room_id = visit.room_id;
    bill.leaveAt = now;
    if (visit.isSubChara()) {
        auto guest = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
        bill.sub_chara_id = guest.id;
        bill.yen = guest.steal_money;
        return bill;
    }
    constexpr float minutes = 1 / 60.f;
    int love = static_cast<int>(std::ceil(secondsOf(visit) * minutes * visit.master.add_love_rate));
    bill.visit_chara_id = visit.visit_chara_id;
    bill.chara_id = visit.charaId;
    bill.clothes_id = visit.master.clothes_id;
    bill.earnedLoveRate = std::min(love, game()->getRoomParam().love_rate_max_at_once);
    bill.yen = std::llround(priceOf(visit));
    return bill;
}

std::vector<PlayerVisitCharaHistoryEntity> VisitPlan::checkOutOverStayer(std::int64_t now, Rooms& owned) {
    std::vector<PlayerVisitCharaHistoryEntity> bills;
    for (VisitCharaDTO& visit : _visits) {
        // A traveller who is no longer unlocked leaves early, but not a sub character in her place.
        bool mayStay = visit.isSubChara() || isUnlocked(visit, now);
        bool isOver = mayStay ? visit.leaveAt != 0 && visit.leaveAt <= now : visit.isInStay(now);
        if (!isOver) continue;
        bills.push_back(billOf(visit, now));
        if (PlayerRoomEntity* room = owned.find(visit.room_id); room && visit.isSubChara())
            room->sub_chara_next_check_at = now + game()->getRoomParam().sub_chara_visit_interval;
        visit.resetPlan();
        visit.nextCheckAt = now;
    }
    return bills;
}

// ---- Planning ----

// Only a wrong clock plans so far ahead.
static bool dropFarVisits(std::vector<VisitCharaDTO>& visits, std::int64_t now) {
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

bool VisitPlan::update(std::int64_t now, Rooms& owned, std::int64_t money) {
    engine::SeparateRandomness separate;  // how many draws this takes depends on the time
    Draw::shuffle(_visits);               // so that nobody always comes first
    bool isChanged = dropFarVisits(_visits, now);
    _availableMoney = calculateAvailableMoney(money, now);
    owned.forEach([&](PlayerRoomEntity& room) {
        if (!room.isLocked) isChanged |= updateSubCharaVisitPlan(room, now);
    });
    isChanged |= updateCharaVisitPlan(now, owned);
    return isChanged;
}

std::int64_t VisitPlan::calculateAvailableMoney(std::int64_t money, std::int64_t now) const {
    for (const VisitCharaDTO& visit : _visits) {
        if (!visit.validateVisitPlan(now)) continue;
        money -= visit.isSubChara() ? rowOrBlank<SubCharaEntity>(visit.sub_chara_id).steal_money
                                    : static_cast<std::int64_t>(std::ceil(priceOf(visit)));
    }
    return std::max<std::int64_t>(money, 0);
}

// A sub character can take the place of any visitor; a room has at most one at a time.
bool VisitPlan::updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    bool isHere = std::ranges::any_of(_visits, [&](const VisitCharaDTO& visit) {
        return visit.room_id == room.id && visit.isSubChara() && visit.validateVisitPlan(now);
    });
    const std::int64_t wait = room.sub_chara_next_check_at - now;  // a wrong clock may have made it too long
    if (_visits.empty() || isHere || (wait > 0 && wait <= rules.sub_chara_visit_interval)) return false;

    auto tryLater = [&] {
        room.sub_chara_next_check_at = now + rules.sub_chara_visit_interval;
        return true;
    };
    if (!happens(rules.sub_chara_visit_rate)) return tryLater();
    std::vector<VisitCharaDTO*> places;
    for (VisitCharaDTO& visit : _visits)
        if (visit.room_id == room.id && !visit.validateVisitPlan(now) &&
            !(visit.isAlone && isOccupied(visit.player_furniture_id, now)))
            places.push_back(&visit);
    VisitCharaDTO* const* place = Draw::any(places);
    if (!place) return tryLater();
    VisitCharaDTO& visit = **place;
    if (visit.master.set_visit_chara_id > 0 && !happens(rules.sub_chara_visit_to_set_rate)) return tryLater();

    auto guests = rowsWhere<SubCharaEntity>(
        [this](auto& row) { return row.steal_money <= _availableMoney && game()->hasFileOf(row); });
    const SubCharaEntity* guest = Draw::weighted(guests, [](auto& row) { return row.visit_room_factor; });
    if (!guest) return false;  // one may come as soon as the player has money
    int seat = getFreeSeats(visit, now).takeAny();
    if (seat == 0) return tryLater();

    visit.sub_chara_id = guest->id;
    visit.position = seat;
    visit.visitAt = now + getRandomInteger(rules.sub_chara_visit_wait_min, rules.sub_chara_visit_wait_max);
    visit.leaveAt = visit.visitAt + guest->visit_room_time;
    visit.isNotified = false;
    visit.unVisitfactor = 0;
    _availableMoney -= guest->steal_money;
    room.sub_chara_next_check_at = 0;
    return true;
}

static bool isLocked(int roomId, const VisitPlan::Rooms& owned) {
    const PlayerRoomEntity* room = owned.find(roomId);
    return room && room->isLocked;
}

bool VisitPlan::updateCharaVisitPlan(std::int64_t now, const Rooms& owned) {
    bool isChanged = false;
    for (VisitCharaDTO& visit : _visits) {
        if (isLocked(visit.room_id, owned)) continue;
        if (visit.validateVisitPlan(now) || visit.nextCheckAt > now) continue;
        if (_availableMoney <= 0) {
            putOff({&visit}, UnVisitFactor::NoMoney, now);
            isChanged = true;
            continue;
        }
        const VisitCharaDTO* lead = findLead(visit, now);
        if (!lead) continue;
        const std::vector<VisitCharaDTO*> party = getParty(visit);
        // A member of the set, or a sub character in her place, may still be in the room.
        if (std::ranges::any_of(party, [=](auto* other) { return other->validateVisitPlan(now); })) continue;

        const UnVisitFactor factor = planVisit(party, *lead, now);
        if (factor != UnVisitFactor::None) putOff(party, factor, now);
        isChanged = true;
    }
    return isChanged;
}

// The first who can come does so at once, for the shortest time and whatever it costs.
void VisitPlan::planTutorialVisit(std::int64_t now, const Rooms& owned) {
    for (VisitCharaDTO& visit : _visits) {
        const VisitCharaDTO* lead = findLead(visit, now);
        if (!lead || isLocked(visit.room_id, owned)) continue;
        const std::vector<VisitCharaDTO*> party = getParty(visit);
        const UnVisitFactor factor =
            isUnlocked(*lead, now) ? planStay(party, now, 0, lead->master.visit_time_min) : UnVisitFactor::NotUnlocked;
        if (factor == UnVisitFactor::None) return;
        putOff(party, factor, now);
    }
}

// The visitor whose terms hold for the whole set. Null when nobody can come to this place now.
const VisitCharaDTO* VisitPlan::findLead(const VisitCharaDTO& visit, std::int64_t now) {
    if (visit.isAlone && isOccupied(visit.player_furniture_id, now)) return nullptr;
    const int set = visit.master.set_visit_chara_id;
    return set > 0 ? find(visit.player_furniture_id, set) : &visit;
}

UnVisitFactor VisitPlan::planVisit(const std::vector<VisitCharaDTO*>& party, const VisitCharaDTO& lead,
                                   std::int64_t now) {
    if (!isUnlocked(lead, now)) return UnVisitFactor::NotUnlocked;
    if (!happens(lead.master.visit_room_rate)) return UnVisitFactor::BadLuck;

    std::int64_t price = 0;  // per minute
    for (const VisitCharaDTO* visit : party) price += std::llround(visit->master.steal_money_rate * 60);
    const std::int64_t shortest = lead.master.visit_time_min, longest = lead.master.visit_time_max,
                       affordable = price > 0 ? _availableMoney / price : longest;
    if (affordable <= 0 || affordable < shortest) return UnVisitFactor::NoMoney;
    const std::int64_t minutes = getRandomInteger(shortest, std::min(longest, affordable));
    const RoomParamEntity& rules = game()->getRoomParam();
    return planStay(party, now, getRandomInteger(rules.chara_visit_wait_min, rules.chara_visit_wait_max), minutes);
}

UnVisitFactor VisitPlan::planStay(std::vector<VisitCharaDTO*> party, std::int64_t now, std::int64_t wait,
                                  std::int64_t minutes) {
    // The others come without a traveller whom only a newer app can show.
    std::erase_if(party, [](auto* visit) { return !game()->isUnlockedAppVer(visit->master); });
    if (party.empty()) return UnVisitFactor::NotUnlocked;
    Seats free = getFreeSeats(*party.front(), now);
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
