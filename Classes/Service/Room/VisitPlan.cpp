#include "Service/Room/VisitPlan.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameManager.h"
#include "Service/Room/Seats.h"
#include "Utils/Random.h"
#include "engine/base/Clock.h"
#include <algorithm>
#include <cmath>

using PWUtils::MathUtil::getRandomInteger;

constexpr int secondsPerMinute = 60;

static bool happensAtRandom(double percent) { return PWUtils::MathUtil::getRandom_0_1() * 100 <= percent; }

static float secondsOf(const VisitCharaDTO& visit) {
    return static_cast<float>(std::max<std::int64_t>(visit.leaveAt - visit.visitAt, 0));
}
static float priceOf(const VisitCharaDTO& visit) { return secondsOf(visit) * visit.master.steal_money_rate; }

// The id of the main character who wears these clothes; 0 when the clothes are unknown, or made for another character.
static int getWearer(int clothesId) {
    const int charaId = rowOrBlank<ClothesEntity>(clothesId).chara_id;
    return game()->findPlayerChara(charaId) ? charaId : 0;
}

static Seats getAllSeats(const VisitCharaDTO& slot) {
    return Seats(FurnitureDTO(rowOrBlank<FurnitureEntity>(slot.master.furniture_id)));
}

// Whether the visitor can come now. Missing files don't matter here, so that visitors stay while the files are
// downloaded again. planStay() checks the files before a new visit.
static bool isUnlocked(const VisitCharaDTO& visit, std::int64_t now) {
    return game()->isUnlockedZutaCommon<CommonZutaUnlockEntity>(visit.master, now);
}

// ---- Slots ----

void VisitPlan::addPiece(const PlayerFurnitureEntity& piece) {
    const bool hasSlots = std::ranges::count(_visits, piece.id, &VisitCharaDTO::player_furniture_id) > 0;
    if (hasSlots)
        moveSlots(piece);
    else
        addSlots(piece);
}

// Called when a piece of furniture was moved to another room. Its visitors move, too.
void VisitPlan::moveSlots(const PlayerFurnitureEntity& piece) {
    const bool hasOtherSubChara = std::ranges::any_of(_visits, [&piece](const VisitCharaDTO& visit) {
        return visit.room_id == piece.room_id && visit.player_furniture_id != piece.id && visit.isSubChara();
    });
    for (VisitCharaDTO& visit : _visits) {
        if (visit.player_furniture_id != piece.id) continue;
        visit.room_id = piece.room_id;
        // A room has at most one uninvited guest (sub character), so the guest who comes with the furniture leaves.
        if (visit.isSubChara() && hasOtherSubChara) visit.resetPlan();
    }
}

// Called when a piece of furniture was placed in a room. Adds a slot for each visitor whom the piece attracts: it will
// hold the visitor's next visit.
void VisitPlan::addSlots(const PlayerFurnitureEntity& piece) {
    const bool isAlone = rowOrBlank<FurnitureEntity>(piece.furniture_id).is_alone;
    for (const VisitCharaEntity& visitor : allRows<VisitCharaEntity>()) {
        if (visitor.furniture_id != piece.furniture_id) continue;
        const int charaId = getWearer(visitor.clothes_id);
        if (charaId == 0) continue;  // no party member wears these clothes, so the room could not show the visitor
        VisitCharaDTO& slot = _visits.emplace_back();
        slot.room_id = piece.room_id;
        slot.player_furniture_id = piece.id;
        slot.visit_chara_id = visitor.id;
        slot.master = visitor;
        slot.charaId = charaId;
        slot.isAlone = isAlone;
    }
}

void VisitPlan::removePieces(const std::vector<int>& pieceIds) {
    std::erase_if(_visits, [&pieceIds](const VisitCharaDTO& slot) {
        return std::ranges::count(pieceIds, slot.player_furniture_id) > 0;
    });
}

// Called at the start of the game. Puts the visits from the save into the visitors' slots, which addPiece() has added
// before.
void VisitPlan::restore(const std::vector<PlayerVisitCharaEntity>& storedRows) {
    for (PlayerVisitCharaEntity row : storedRows) {
        _lastId = std::max(_lastId, row.id);
        VisitCharaDTO* slot = find(row.player_furniture_id, row.visit_chara_id);
        if (!slot) continue;
        row.room_id = slot->room_id;  // the furniture may have been moved since the row was stored
        static_cast<PlayerVisitCharaEntity&>(*slot) = row;  // replaces only the part of the slot that is stored
        // New master data may have taken the visitor's seat (`position`) away from the furniture. The room could not
        // show the visitor then, but the player would still have to pay for the visit. So the visit is cancelled.
        const bool isSeatMissing = slot->position > 0 && !getAllSeats(*slot).has(slot->position);
        if (isSeatMissing) slot->resetPlan();
    }
}

std::vector<PlayerVisitCharaEntity> VisitPlan::makeRows() {
    for (VisitCharaDTO& slot : _visits)
        if (slot.id == 0) slot.id = ++_lastId;
    return {_visits.begin(), _visits.end()};
}

VisitCharaDTO* VisitPlan::find(int pieceId, int visitCharaId) {
    auto slot = std::ranges::find_if(_visits, [=](const VisitCharaDTO& candidate) {
        return candidate.player_furniture_id == pieceId && candidate.visit_chara_id == visitCharaId;
    });
    return slot == _visits.end() ? nullptr : &*slot;
}

// Whether the piece of furniture cannot take another visitor now. Some furniture can only take one visitor, or one set
// of visitors, at a time.
bool VisitPlan::isOccupied(const VisitCharaDTO& slot, std::int64_t now) const {
    if (!slot.isAlone) return false;
    return std::ranges::any_of(_visits, [&slot, now](const VisitCharaDTO& visit) {
        return visit.player_furniture_id == slot.player_furniture_id && visit.validateVisitPlan(now);
    });
}

Seats VisitPlan::getFreeSeats(const VisitCharaDTO& slot, std::int64_t now) const {
    Seats seats = getAllSeats(slot);
    for (const VisitCharaDTO& visit : _visits)
        if (visit.player_furniture_id == slot.player_furniture_id && visit.validateVisitPlan(now))
            seats.remove(visit.position);
    return seats;
}

// ---- Visitors ----

VisitCharaDTO* VisitPlan::findShownVisit(const VisitCharaDTO& shown) {
    VisitCharaDTO* visit = find(shown.player_furniture_id, shown.visit_chara_id);
    return visit && visit->visitAt == shown.visitAt ? visit : nullptr;
}

// Some visitors belong to a set: they come to the same piece of furniture all together or not at all. Returns the slots
// of the visitor's set or, if the visitor comes alone, only that slot.
std::vector<VisitCharaDTO*> VisitPlan::getMembersOfSet(VisitCharaDTO& visit) {
    if (visit.master.set_visit_chara_id <= 0) return {&visit};
    std::vector<VisitCharaDTO*> members;
    for (VisitCharaDTO& other : _visits) {
        const bool isAtSamePiece = other.player_furniture_id == visit.player_furniture_id;
        const bool isOfSameSet = other.master.set_visit_chara_id == visit.master.set_visit_chara_id;
        if (isAtSamePiece && isOfSameSet) members.push_back(&other);
    }
    return members;
}

// Called when no visit could be planned. The next try is made after the visitors' interval.
static void planLater(const std::vector<VisitCharaDTO*>& members, UnVisitFactor reason, std::int64_t now) {
    for (VisitCharaDTO* visit : members) {
        visit->unVisitfactor = static_cast<int>(reason);
        visit->nextCheckAt = now + visit->master.interval;
    }
}

// Called when the player sends a visitor away. Returns false if the visit has already ended.
bool VisitPlan::sendAway(const VisitCharaDTO& shown, std::int64_t now) {
    VisitCharaDTO* visit = findShownVisit(shown);
    if (!visit) return false;
    if (visit->isSubChara()) {
        visit->resetPlan();
        return true;
    }
    const std::vector<VisitCharaDTO*> members = getMembersOfSet(*visit);  // who came together, and leave together
    for (VisitCharaDTO* member : members) member->resetPlan();
    planLater(members, UnVisitFactor::None, now);  // else the visitors could come back at once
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

// Makes the bill for the visit of an uninvited guest, a sub character, who takes a fixed amount of money.
static PlayerVisitCharaHistoryEntity makeSubCharaBill(const VisitCharaDTO& visit, std::int64_t now) {
    const SubCharaEntity subChara = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
    PlayerVisitCharaHistoryEntity bill;
    bill.room_id = visit.room_id;
    bill.leaveAt = now;
    bill.sub_chara_id = subChara.id;
    bill.yen = subChara.steal_money;
    return bill;
}

// Makes the bill for a visit: what the player has to pay, and how much love the visit has brought. Both depend on its
// planned length, even if the visitor had to leave early.
static PlayerVisitCharaHistoryEntity makeCharaBill(const VisitCharaDTO& visit, std::int64_t now) {
    constexpr float minutesPerSecond = 1 / 60.f;
    const int love = static_cast<int>(std::ceil(secondsOf(visit) * minutesPerSecond * visit.master.add_love_rate));
    PlayerVisitCharaHistoryEntity bill;
    bill.room_id = visit.room_id;
    bill.leaveAt = now;
    bill.visit_chara_id = visit.visit_chara_id;
    bill.chara_id = visit.charaId;
    bill.clothes_id = visit.master.clothes_id;
    bill.earnedLoveRate = std::min(love, game()->getRoomParam().love_rate_max_at_once);
    bill.yen = std::llround(priceOf(visit));
    return bill;
}

// Whether the visitor has to go now.
static bool isOver(const VisitCharaDTO& visit, std::int64_t now) {
    const bool hasToLeave = !visit.isSubChara() && !isUnlocked(visit, now);  // for example when a season is over
    if (hasToLeave) return visit.isInStay(now);
    return visit.leaveAt != 0 && visit.leaveAt <= now;
}

// Ends the visits whose time is over. Returns a bill for each ended visit: the money that the player has to pay, and
// the love that the visit has brought.
std::vector<PlayerVisitCharaHistoryEntity> VisitPlan::checkOutOverStayer(std::int64_t now, Rooms& rooms) {
    std::vector<PlayerVisitCharaHistoryEntity> bills;
    for (VisitCharaDTO& visit : _visits) {
        if (!isOver(visit, now)) continue;
        if (visit.isSubChara()) {
            bills.push_back(makeSubCharaBill(visit, now));
            PlayerRoomEntity* room = rooms.find(visit.room_id);
            const std::int64_t pause = game()->getRoomParam().sub_chara_visit_interval;
            if (room) room->sub_chara_next_check_at = now + pause;  // until then, no other uninvited guest comes
        } else {
            bills.push_back(makeCharaBill(visit, now));
        }
        visit.resetPlan();
        visit.nextCheckAt = now;  // the visitor's next visit can be planned at once
    }
    return bills;
}

// ---- Planning ----

// Cancels visits that are too far in the future: they were planned while the clock was wrong. Returns whether there
// were any such visits.
static bool clearFarVisits(std::vector<VisitCharaDTO>& visits, std::int64_t now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    bool hasCleared = false;
    for (VisitCharaDTO& visit : visits) {
        const int longestWait = visit.isSubChara() ? rules.sub_chara_visit_wait_max : rules.chara_visit_wait_max;
        const bool isVisitTooFar = visit.visitAt > now + longestWait;
        const bool isNextTryTooFar = visit.nextCheckAt > now + visit.master.interval;
        if (!isVisitTooFar && !isNextTryTooFar) continue;
        visit.resetPlan();
        hasCleared = true;
    }
    return hasCleared;
}

// Plans new visits, as long as the player's money suffices for them. Returns whether the plan has changed.
bool VisitPlan::update(std::int64_t now, Rooms& rooms, std::int64_t money) {
    engine::SeparateRandomness separate;  // so that these random draws do not change the next throws of the die
    Random::shuffle(_visits);             // else the same visitors would always be planned first, and get all the money
    bool isChanged = clearFarVisits(_visits, now);
    _availableMoney = calculateAvailableMoney(money, now);
    rooms.forEach([this, now, &isChanged](PlayerRoomEntity& room) {
        if (room.isLocked) return;
        const bool isRoomChanged = updateSubCharaVisitPlan(room, now);  // for uninvited guests
        if (isRoomChanged) isChanged = true;
    });
    const bool areVisitsChanged = updateCharaVisitPlan(now, rooms);  // for all other visitors
    return isChanged || areVisitsChanged;
}

// The money that is left for new visits. The player pays when a visitor leaves, so the money for all planned and
// present visits is set aside.
std::int64_t VisitPlan::calculateAvailableMoney(std::int64_t money, std::int64_t now) const {
    for (const VisitCharaDTO& visit : _visits) {
        const bool hasVisit = visit.validateVisitPlan(now);  // planned or under way
        if (!hasVisit) continue;
        if (visit.isSubChara())
            money -= rowOrBlank<SubCharaEntity>(visit.sub_chara_id).steal_money;
        else
            money -= static_cast<std::int64_t>(std::ceil(priceOf(visit)));
    }
    return std::max<std::int64_t>(money, 0);
}

// Whether another sub character, an uninvited guest, may come to the room. A room has at most one such guest at a time,
// and there is a pause after each visit.
bool VisitPlan::isSubCharaDue(const PlayerRoomEntity& room, std::int64_t now) const {
    const bool hasSubChara = std::ranges::any_of(_visits, [&room, now](const VisitCharaDTO& visit) {
        const bool hasVisit = visit.validateVisitPlan(now);  // planned or under way
        return visit.room_id == room.id && visit.isSubChara() && hasVisit;
    });
    if (hasSubChara) return false;
    const std::int64_t wait = room.sub_chara_next_check_at - now;
    const bool isWaitTooLong = wait > game()->getRoomParam().sub_chara_visit_interval;  // set while the clock was wrong
    return wait <= 0 || isWaitTooLong;
}

// Decides at random whether a sub character, an uninvited guest, comes to this room, and which absent visitor's slot
// the guest uses. Returns null when no guest comes.
VisitCharaDTO* VisitPlan::drawSubCharaSlot(int roomId, std::int64_t now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    if (!happensAtRandom(rules.sub_chara_visit_rate)) return nullptr;
    std::vector<VisitCharaDTO*> freeSlots;
    for (VisitCharaDTO& slot : _visits) {
        const bool hasVisit = slot.validateVisitPlan(now);  // planned or under way
        const bool isFree = !hasVisit && !isOccupied(slot, now);
        if (slot.room_id == roomId && isFree) freeSlots.push_back(&slot);
    }
    VisitCharaDTO* const* drawn = Random::oneOf(freeSlots);
    if (!drawn) return nullptr;
    // Visitors who come as a set need all their slots. So a guest in one of them keeps the whole set away.
    const bool keepsSetAway = (*drawn)->master.set_visit_chara_id > 0;
    if (keepsSetAway && !happensAtRandom(rules.sub_chara_visit_to_set_rate)) return nullptr;
    return *drawn;
}

// Chooses at random one of the uninvited guests (sub characters) who steal no more than this money. Returns nullopt if
// there is none.
static std::optional<SubCharaEntity> drawSubChara(std::int64_t money) {
    const auto affordable = rowsWhere<SubCharaEntity>([money](const SubCharaEntity& subChara) {
        return subChara.steal_money <= money && game()->hasFileOf(subChara);
    });
    const SubCharaEntity* drawn =
        Random::oneByWeight(affordable, [](const SubCharaEntity& candidate) { return candidate.visit_room_factor; });
    return drawn ? std::optional(*drawn) : std::nullopt;
}

// Notes in the slot that this uninvited guest comes, at a random time.
static void planSubCharaVisit(VisitCharaDTO& slot, const SubCharaEntity& subChara, int seat, std::int64_t now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    slot.sub_chara_id = subChara.id;
    slot.position = seat;
    slot.visitAt = now + getRandomInteger(rules.sub_chara_visit_wait_min, rules.sub_chara_visit_wait_max);
    slot.leaveAt = slot.visitAt + subChara.visit_room_time;
    slot.isNotified = false;  // the player has not seen the guest yet
    slot.unVisitfactor = 0;   // no reason prevents the visit
}

// Plans the visit of an uninvited guest (sub character) to this room, in the slot of another visitor, who cannot come
// during that time. Returns whether anything has changed.
bool VisitPlan::updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now) {
    if (_visits.empty() || !isSubCharaDue(room, now)) return false;
    const std::int64_t nextTry = now + game()->getRoomParam().sub_chara_visit_interval;
    VisitCharaDTO* slot = drawSubCharaSlot(room.id, now);
    if (!slot) {  // nobody comes this time: the next try is made after a pause
        room.sub_chara_next_check_at = nextTry;
        return true;
    }
    const std::optional<SubCharaEntity> subChara = drawSubChara(_availableMoney);
    if (!subChara) return false;  // tries again at the next update, as the player may have earned money by then
    const int seat = getFreeSeats(*slot, now).takeAny();
    const bool isFull = seat == 0;
    if (isFull) {  // there is no seat: the next try is made after a pause
        room.sub_chara_next_check_at = nextTry;
        return true;
    }
    planSubCharaVisit(*slot, *subChara, seat, now);
    _availableMoney -= subChara->steal_money;
    room.sub_chara_next_check_at = 0;  // set again when the guest leaves
    return true;
}

static bool isLocked(int roomId, const VisitPlan::Rooms& rooms) {
    const PlayerRoomEntity* room = rooms.find(roomId);
    return room && room->isLocked;
}

// Tries to plan a visit for each slot that has none, that is, for each visitor whom a piece of furniture attracts.
// Returns whether anything has changed.
bool VisitPlan::updateCharaVisitPlan(std::int64_t now, const Rooms& rooms) {
    bool isChanged = false;
    for (VisitCharaDTO& visit : _visits) {
        const bool hasVisit = visit.validateVisitPlan(now);  // planned or under way
        const bool isDue = !hasVisit && visit.nextCheckAt <= now;
        if (!isDue || isLocked(visit.room_id, rooms)) continue;
        const bool isSlotChanged = tryToPlanVisit(visit, now);
        if (isSlotChanged) isChanged = true;
    }
    return isChanged;
}

// Plans a visit of this visitor, or notes why the visitor does not come, and when to try again. Returns false if
// another visitor is in the way: then nothing changes, and the next update tries again.
bool VisitPlan::tryToPlanVisit(VisitCharaDTO& visit, std::int64_t now) {
    if (_availableMoney <= 0) {
        planLater({&visit}, UnVisitFactor::NoMoney, now);
        return true;
    }
    // Some visitors only come together, as a set. One of them is the leader, whose odds and times count for all.
    const VisitCharaDTO* leader = findSetLeader(visit);
    if (!leader || isOccupied(visit, now)) return false;  // the leader is missing, or the furniture is taken
    const std::vector<VisitCharaDTO*> members = getMembersOfSet(visit);
    // Another member of the set may still be there, or a sub character in that member's slot.
    const bool isAnyThere =
        std::ranges::any_of(members, [now](auto* member) { return member->validateVisitPlan(now); });
    if (isAnyThere) return false;

    const UnVisitFactor failure = planVisit(members, *leader, now);
    if (failure != UnVisitFactor::None) planLater(members, failure, now);
    return true;
}

// Called in the tutorial, which shows a visit. The first visitor who can come arrives at once, and may cost more than
// the player has.
void VisitPlan::planTutorialVisit(std::int64_t now, const Rooms& rooms) {
    for (VisitCharaDTO& visit : _visits) {
        const VisitCharaDTO* leader = findSetLeader(visit);  // the visitor whose times count for the whole set
        if (!leader || isOccupied(visit, now) || isLocked(visit.room_id, rooms)) continue;
        const std::vector<VisitCharaDTO*> members = getMembersOfSet(visit);
        UnVisitFactor failure = UnVisitFactor::NotUnlocked;
        if (isUnlocked(*leader, now)) failure = planStay(members, now, /*wait=*/0, leader->master.visit_time_min);
        const bool isPlanned = failure == UnVisitFactor::None;
        if (isPlanned) return;
        planLater(members, failure, now);
    }
}

// Finds the leader of a set: the member whose id is the number of the set. The whole set comes as often, and stays as
// long, as the leader does. Returns null when the leader is missing. Visitors who come alone are their own leaders.
const VisitCharaDTO* VisitPlan::findSetLeader(const VisitCharaDTO& visit) {
    const int leaderId = visit.master.set_visit_chara_id;
    return leaderId > 0 ? find(visit.player_furniture_id, leaderId) : &visit;
}

// What a visit of all these visitors costs the player per minute.
static std::int64_t pricePerMinuteOf(const std::vector<VisitCharaDTO*>& members) {
    std::int64_t price = 0;
    for (const VisitCharaDTO* visit : members) price += std::llround(visit->master.steal_money_rate * secondsPerMinute);
    return price;
}

// Decides at random whether these visitors come together, when, and for how long. Returns the reason if they do not
// come, and otherwise None.
UnVisitFactor VisitPlan::planVisit(const std::vector<VisitCharaDTO*>& members, const VisitCharaDTO& leader,
                                   std::int64_t now) {
    // The odds and times of the leader count for all of them.
    if (!isUnlocked(leader, now)) return UnVisitFactor::NotUnlocked;
    if (!happensAtRandom(leader.master.visit_room_rate)) return UnVisitFactor::BadLuck;

    const std::int64_t minMinutes = leader.master.visit_time_min;
    const std::int64_t maxMinutes = leader.master.visit_time_max;
    const std::int64_t pricePerMinute = pricePerMinuteOf(members);
    const std::int64_t affordableMinutes = pricePerMinute > 0 ? _availableMoney / pricePerMinute : maxMinutes;
    const bool isShortestStayAffordable = affordableMinutes > 0 && affordableMinutes >= minMinutes;
    if (!isShortestStayAffordable) return UnVisitFactor::NoMoney;
    const std::int64_t minutes = getRandomInteger(minMinutes, std::min(maxMinutes, affordableMinutes));
    const RoomParamEntity& rules = game()->getRoomParam();
    const std::int64_t wait = getRandomInteger(rules.chara_visit_wait_min, rules.chara_visit_wait_max);  // in seconds
    return planStay(members, now, wait, minutes);
}

// Takes a free seat for each of these visitors. Returns nullopt if any visitor gets no seat.
static std::optional<std::vector<int>> takeSeats(Seats freeSeats, const std::vector<VisitCharaDTO*>& members) {
    std::vector<int> seats;
    for (const VisitCharaDTO* visit : members) {
        const std::string& rule = visit->master.position;  // tells which seats are allowed for the visitor
        seats.push_back(freeSeats.take(rule));             // 0 if no allowed seat is free
    }
    const bool isAnyMissing = std::ranges::count(seats, 0) > 0;
    return isAnyMissing ? std::nullopt : std::optional(seats);
}

// Plans a visit of these visitors together, in `wait` seconds and for so many minutes. Returns the reason if they
// cannot come, and otherwise None.
UnVisitFactor VisitPlan::planStay(std::vector<VisitCharaDTO*> members, std::int64_t now, std::int64_t wait,
                                  std::int64_t minutes) {
    // A member that only a newer version of the app can show stays away, and the others come.
    std::erase_if(members, [](const VisitCharaDTO* visit) { return !game()->isUnlockedAppVer(visit->master); });
    if (members.empty()) return UnVisitFactor::NotUnlocked;
    const std::optional<std::vector<int>> seats = takeSeats(getFreeSeats(*members.front(), now), members);
    if (!seats) return UnVisitFactor::NoSeat;

    for (std::size_t i = 0; i < members.size(); ++i) {
        VisitCharaDTO& visit = *members[i];
        visit.sub_chara_id = 0;
        visit.position = (*seats)[i];
        visit.visitAt = now + wait;
        visit.leaveAt = visit.visitAt + minutes * secondsPerMinute;
        visit.isLoveFilled = false;  // the player can stroke the visitor to win love
        visit.isNotified = false;    // the player has not seen the visitor yet
        visit.unVisitfactor = 0;     // no reason prevents the visit
        // The price is no longer available for other visits.
        _availableMoney = std::max<std::int64_t>(_availableMoney - std::llround(priceOf(visit)), 0);
    }
    return UnVisitFactor::None;
}
