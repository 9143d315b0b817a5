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

// 0 if the clothes are unknown, or not made for a main character.
static int getWearer(int clothesId) {
    const int charaId = rowOrBlank<ClothesEntity>(clothesId).chara_id;
    return game()->findPlayerChara(charaId) ? charaId : 0;
}

// Whether a visit is planned or under way, by the slot's own character or by a sub character.
static bool hasVisit(const VisitCharaDTO& slot, std::int64_t now) { return slot.validateVisitPlan(now); }

static Seats getAllSeats(const VisitCharaDTO& slot) {
    return Seats(FurnitureDTO(rowOrBlank<FurnitureEntity>(slot.master.furniture_id)));
}

// Ignores missing files, as visitors stay while these are downloaded again. planStay() checks them for new visits.
static bool isUnlocked(const VisitCharaDTO& visit, std::int64_t now) {
    return game()->isUnlockedZutaCommon<CommonZutaUnlockEntity>(visit.master, now);
}

// ---- Slots ----

void VisitPlan::addOrMoveSlots(const PlayerFurnitureEntity& piece) {
    const bool hasSlots = std::ranges::count(_slots, piece.id, &VisitCharaDTO::player_furniture_id) > 0;
    if (hasSlots)
        moveSlots(piece);
    else
        addSlots(piece);
}

// Called when the player has moved a piece of furniture to another room: its visitors move, too. `piece` has the new
// room already, and the slots of its visitors still have the old one.
void VisitPlan::moveSlots(const PlayerFurnitureEntity& piece) {
    const bool hasOtherSubChara = std::ranges::any_of(_slots, [&piece](const VisitCharaDTO& visit) {
        return visit.room_id == piece.room_id && visit.player_furniture_id != piece.id && visit.isSubChara();
    });
    for (VisitCharaDTO& visit : _slots) {
        if (visit.player_furniture_id != piece.id) continue;
        visit.room_id = piece.room_id;
        // A room has at most one sub character, so the one who comes with the furniture has to leave.
        if (visit.isSubChara() && hasOtherSubChara) visit.resetPlan();
    }
}

// Each piece of furniture attracts certain visitors. For each of them, a slot holds the next visit.
void VisitPlan::addSlots(const PlayerFurnitureEntity& piece) {
    // True if the furniture takes only one visitor, or one set of visitors, at a time.
    const bool isAlone = rowOrBlank<FurnitureEntity>(piece.furniture_id).is_alone;
    for (const VisitCharaEntity& visitor : allRows<VisitCharaEntity>()) {
        if (visitor.furniture_id != piece.furniture_id) continue;
        const int charaId = getWearer(visitor.clothes_id);  // the master data names visitors by their clothes
        if (charaId == 0) continue;                         // somebody outside the party, whom no room can show
        VisitCharaDTO& slot = _slots.emplace_back();
        slot.room_id = piece.room_id;
        slot.player_furniture_id = piece.id;
        slot.visit_chara_id = visitor.id;
        slot.master = visitor;
        slot.charaId = charaId;
        slot.isAlone = isAlone;
    }
}

void VisitPlan::removeSlots(const std::vector<int>& pieceIds) {
    std::erase_if(_slots, [&pieceIds](const VisitCharaDTO& slot) {
        return std::ranges::count(pieceIds, slot.player_furniture_id) > 0;
    });
}

// Called at the start of the game, to go on with the visits that were planned before. Each placed piece of furniture
// has a slot for each visitor whom it attracts, which now gets the stored visit.
void VisitPlan::restore(const std::vector<PlayerVisitCharaEntity>& storedRows) {
    for (const PlayerVisitCharaEntity& stored : storedRows) {
        _lastId = std::max(_lastId, stored.id);
        VisitCharaDTO* slot = find(stored.player_furniture_id, stored.visit_chara_id);
        if (!slot) continue;  // with new master data, the furniture no longer attracts this visitor
        slot->restore(stored);
        // New master data may also have removed the visitor's seat (`position`, 0 without a visit). The room could not
        // show the visitor then, but the visit would still cost the player money. So it is cancelled.
        const bool isSeatMissing = slot->position > 0 && !getAllSeats(*slot).has(slot->position);
        if (isSeatMissing) slot->resetPlan();
    }
}

std::vector<PlayerVisitCharaEntity> VisitPlan::makeRows() {
    for (VisitCharaDTO& slot : _slots)
        if (slot.id == 0) slot.id = ++_lastId;
    return {_slots.begin(), _slots.end()};
}

VisitCharaDTO* VisitPlan::find(int pieceId, int visitCharaId) {
    auto slot = std::ranges::find_if(_slots, [=](const VisitCharaDTO& candidate) {
        return candidate.player_furniture_id == pieceId && candidate.visit_chara_id == visitCharaId;
    });
    return slot == _slots.end() ? nullptr : &*slot;
}

bool VisitPlan::isFurnitureTaken(const VisitCharaDTO& slot, std::int64_t now) const {
    if (!slot.isAlone) return false;
    return std::ranges::any_of(_slots, [&slot, now](const VisitCharaDTO& visit) {
        return visit.player_furniture_id == slot.player_furniture_id && hasVisit(visit, now);
    });
}

Seats VisitPlan::getFreeSeats(const VisitCharaDTO& slot, std::int64_t now) const {
    Seats seats = getAllSeats(slot);
    for (const VisitCharaDTO& visit : _slots)
        if (visit.player_furniture_id == slot.player_furniture_id && hasVisit(visit, now)) seats.remove(visit.position);
    return seats;
}

// ---- Visitors ----

VisitCharaDTO* VisitPlan::findSlotOfVisit(const VisitCharaDTO& visit) {
    VisitCharaDTO* slot = find(visit.player_furniture_id, visit.visit_chara_id);
    const bool hasSameVisit = slot && slot->visitAt == visit.visitAt;  // else the visit has ended
    return hasSameVisit ? slot : nullptr;
}

// Some characters only visit a piece of furniture together, as a set. The plan has a slot for each visitor: this finds
// the slots of all who come together with this one.
VisitPlan::Group VisitPlan::findGroup(VisitCharaDTO& slot) {
    const int setId = slot.master.set_visit_chara_id;
    if (setId <= 0) return {.members = {&slot}, .leader = &slot};  // this visitor comes alone
    Group group;
    // A set has the id of one of its visitors, the leader. If the furniture does not attract the leader (null), nobody
    // of the set comes.
    group.leader = find(slot.player_furniture_id, setId);
    for (VisitCharaDTO& other : _slots) {
        const bool isAtSamePiece = other.player_furniture_id == slot.player_furniture_id;
        if (isAtSamePiece && other.master.set_visit_chara_id == setId) group.members.push_back(&other);
    }
    return group;
}

void VisitPlan::postponeVisits(const std::vector<VisitCharaDTO*>& members, NoVisitReason reason, std::int64_t now) {
    for (VisitCharaDTO* slot : members) {
        slot->unVisitfactor = static_cast<int>(reason);
        slot->nextCheckAt = now + slot->master.interval;
    }
    _isChanged = true;
}

// Called when the player sends a visitor away. False: the visit has already ended.
bool VisitPlan::sendAway(const VisitCharaDTO& visit, std::int64_t now) {
    VisitCharaDTO* slot = findSlotOfVisit(visit);  // the visitor's place in the plan
    if (!slot) return false;
    if (slot->isSubChara()) {  // sub characters come alone, and may come again at once
        slot->resetPlan();
        return true;
    }
    const std::vector<VisitCharaDTO*> members = findGroup(*slot).members;  // who came together, and leave together
    for (VisitCharaDTO* member : members) member->resetPlan();
    // They only come back after a pause. None: nothing has kept them from coming, such as a lack of money.
    postponeVisits(members, NoVisitReason::None, now);
    return true;
}

void VisitPlan::cancelVisitsTo(int roomId) {
    for (VisitCharaDTO& visit : _slots)
        if (visit.room_id == roomId) visit.resetPlan();
}

void VisitPlan::cancelAllVisits() {
    for (VisitCharaDTO& visit : _slots) visit.resetPlan();
}

void VisitPlan::markVisitorsSeen(int roomId, std::int64_t now) {
    for (VisitCharaDTO& visit : _slots)
        if (visit.room_id == roomId && visit.isInStay(now)) visit.isNotified = true;
}

// ---- Ending visits ----

// Sub characters come uninvited. Their visits cost the player money, but earn no love.
static PlayerVisitCharaHistoryEntity makePastSubCharaVisit(const VisitCharaDTO& visit, std::int64_t now) {
    const SubCharaEntity subChara = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
    PlayerVisitCharaHistoryEntity past;
    past.room_id = visit.room_id;
    past.leaveAt = now;
    past.sub_chara_id = subChara.id;
    past.yen = subChara.steal_money;
    return past;
}

// After a visit, the player pays for it, and the visitor loves the player more. Both depend on the planned time, even
// if the visitor had to leave early.
static PlayerVisitCharaHistoryEntity makePastCharaVisit(const VisitCharaDTO& visit, std::int64_t now) {
    constexpr float minutesPerSecond = 1 / 60.f;
    const int love = static_cast<int>(std::ceil(secondsOf(visit) * minutesPerSecond * visit.master.add_love_rate));
    PlayerVisitCharaHistoryEntity past;
    past.room_id = visit.room_id;
    past.leaveAt = now;
    past.visit_chara_id = visit.visit_chara_id;
    past.chara_id = visit.charaId;
    past.clothes_id = visit.master.clothes_id;
    past.earnedLoveRate = std::min(love, game()->getRoomParam().love_rate_max_at_once);
    past.yen = std::llround(priceOf(visit));
    return past;
}

static bool isOver(const VisitCharaDTO& visit, std::int64_t now) {
    const bool hasToLeave = !visit.isSubChara() && !isUnlocked(visit, now);  // for example when a season is over
    if (hasToLeave) return visit.isInStay(now);
    return visit.leaveAt != 0 && visit.leaveAt <= now;
}

// Ends the visits whose time is over. Visitors cost the player money, which the caller takes when they have left.
std::vector<PlayerVisitCharaHistoryEntity> VisitPlan::checkOutOverStayer(std::int64_t now, Rooms& rooms) {
    std::vector<PlayerVisitCharaHistoryEntity> endedVisits;
    for (VisitCharaDTO& visit : _slots) {
        if (!isOver(visit, now)) continue;
        if (visit.isSubChara()) {  // an uninvited guest
            endedVisits.push_back(makePastSubCharaVisit(visit, now));
            PlayerRoomEntity* room = rooms.find(visit.room_id);
            if (room) pauseSubCharas(*room, now);  // for some time, no other such guest comes to this room
        } else {
            endedVisits.push_back(makePastCharaVisit(visit, now));
        }
        visit.resetPlan();
        visit.nextCheckAt = now;  // the visitor's next visit can be planned at once
    }
    return endedVisits;
}

// ---- Planning ----

// Called every few seconds while the player is in a room: decides who will visit the player's rooms next. Visits that
// are planned already stay as they are.
bool VisitPlan::update(std::int64_t now, Rooms& rooms, std::int64_t money) {
    engine::ScopedRandomSequence ownSequence;  // so that planning does not change the next throws of the die
    // Each visitor whom the furniture attracts has a slot. The player has to pay for visits, so if the money does not
    // suffice for all, the order of the slots decides who comes.
    Random::shuffle(_slots);
    _isChanged = false;
    cancelVisitsTooFarAhead(now);  // planned while the phone's clock was wrong
    _availableMoney = calculateAvailableMoney(money, now);
    rooms.forEach([this, now](PlayerRoomEntity& room) {
        if (!room.isLocked) updateSubCharaVisitPlan(room, now);
    });
    updateCharaVisitPlan(now, rooms);
    return _isChanged;
}

// Visits too far ahead were planned while the phone's clock was wrong.
void VisitPlan::cancelVisitsTooFarAhead(std::int64_t now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    for (VisitCharaDTO& visit : _slots) {
        const int longestWait = visit.isSubChara() ? rules.sub_chara_visit_wait_max : rules.chara_visit_wait_max;
        const bool isVisitTooLate = visit.visitAt > now + longestWait;
        const bool isNextTryTooLate = visit.nextCheckAt > now + visit.master.interval;
        if (!isVisitTooLate && !isNextTryTooLate) continue;
        visit.resetPlan();
        _isChanged = true;
    }
}

// A visitor costs money at the end of the visit: a sub character steals it, and the player pays for all others. So new
// visits may only cost what remains after all planned and present ones.
std::int64_t VisitPlan::calculateAvailableMoney(std::int64_t money, std::int64_t now) const {
    for (const VisitCharaDTO& visit : _slots) {
        if (!hasVisit(visit, now)) continue;
        if (visit.isSubChara())
            money -= rowOrBlank<SubCharaEntity>(visit.sub_chara_id).steal_money;
        else
            money -= static_cast<std::int64_t>(std::ceil(priceOf(visit)));
    }
    return std::max<std::int64_t>(money, 0);
}

// Sub characters come one at a time, with a pause in between.
bool VisitPlan::canSubCharaCome(const PlayerRoomEntity& room, std::int64_t now) const {
    const bool hasSubChara = std::ranges::any_of(_slots, [&room, now](const VisitCharaDTO& visit) {
        return visit.room_id == room.id && visit.isSubChara() && hasVisit(visit, now);
    });
    if (hasSubChara) return false;
    const std::int64_t wait = room.sub_chara_next_check_at - now;
    // A wait that is longer than the usual interval was stored while the phone's clock was wrong.
    const bool isWaitTooLong = wait > game()->getRoomParam().sub_chara_visit_interval;
    return wait <= 0 || isWaitTooLong;
}

// A sub character is an uninvited guest, who takes the place of a usual visitor, and so this visitor's slot in the
// plan. Chance decides whether a guest comes to the room, and in whose place. Null: nobody comes.
VisitCharaDTO* VisitPlan::pickSlotForSubChara(int roomId, std::int64_t now) {
    const RoomParamEntity& rules = game()->getRoomParam();
    if (!happensAtRandom(rules.sub_chara_visit_rate)) return nullptr;
    std::vector<VisitCharaDTO*> freeSlots;
    for (VisitCharaDTO& slot : _slots) {
        // Some furniture takes only one visitor at a time (isFurnitureTaken).
        const bool isFree = !hasVisit(slot, now) && !isFurnitureTaken(slot, now);
        if (slot.room_id == roomId && isFree) freeSlots.push_back(&slot);
    }
    if (freeSlots.empty()) return nullptr;
    VisitCharaDTO* slot = *Random::oneOf(freeSlots);
    // Some visitors only come together, as a set. If a guest takes the place of one, all of them stay away. To make
    // this rarer, chance has to decide for the guest once more.
    const bool keepsSetAway = slot->master.set_visit_chara_id > 0;
    if (keepsSetAway && !happensAtRandom(rules.sub_chara_visit_to_set_rate)) return nullptr;
    return slot;
}

// Sub characters are uninvited guests who steal money. Draws one who steals no more than the player has left (`money`).
static std::optional<SubCharaEntity> pickSubChara(std::int64_t money) {
    const auto affordable = rowsWhere<SubCharaEntity>([money](const SubCharaEntity& subChara) {
        return subChara.steal_money <= money && game()->hasFileOf(subChara);
    });
    const SubCharaEntity* drawn =
        Random::oneByWeight(affordable, [](const SubCharaEntity& candidate) { return candidate.visit_room_factor; });
    return drawn ? std::optional(*drawn) : std::nullopt;
}

// A sub character comes uninvited, and takes the place of the visitor to whom the slot belongs.
bool VisitPlan::planSubCharaVisit(VisitCharaDTO& slot, const SubCharaEntity& subChara, std::int64_t now) {
    const int seat = getFreeSeats(slot, now).takeAny();
    if (seat == 0) return false;  // all seats are taken
    const RoomParamEntity& rules = game()->getRoomParam();
    const int secondsUntilVisit = getRandomInteger(rules.sub_chara_visit_wait_min, rules.sub_chara_visit_wait_max);
    slot.sub_chara_id = subChara.id;
    slot.position = seat;
    slot.visitAt = now + secondsUntilVisit;
    slot.leaveAt = slot.visitAt + subChara.visit_room_time;
    slot.isNotified = false;
    slot.unVisitfactor = static_cast<int>(NoVisitReason::None);
    _availableMoney -= subChara.steal_money;  // reserved, as the sub character takes it when leaving
    _isChanged = true;
    return true;
}

void VisitPlan::pauseSubCharas(PlayerRoomEntity& room, std::int64_t now) {
    room.sub_chara_next_check_at = now + game()->getRoomParam().sub_chara_visit_interval;
    _isChanged = true;
}

// Sub characters are uninvited guests. This plans the next visit, if any.
void VisitPlan::updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now) {
    if (_slots.empty() || !canSubCharaCome(room, now)) return;
    VisitCharaDTO* slot = pickSlotForSubChara(room.id, now);
    if (!slot) {  // none is free, or chance is against a visit
        pauseSubCharas(room, now);
        return;
    }
    const std::optional<SubCharaEntity> subChara = pickSubChara(_availableMoney);
    if (!subChara) return;  // no pause, as the player may soon have more money to steal
    const bool isPlanned = planSubCharaVisit(*slot, *subChara, now);
    if (isPlanned)
        room.sub_chara_next_check_at = 0;  // if the player sends this one away, the next may come at once
    else
        pauseSubCharas(room, now);  // the furniture has no free seat
}

static bool isLocked(int roomId, const VisitPlan::Rooms& rooms) {
    const PlayerRoomEntity* room = rooms.find(roomId);
    return room && room->isLocked;
}

void VisitPlan::updateCharaVisitPlan(std::int64_t now, const Rooms& rooms) {
    for (VisitCharaDTO& slot : _slots) {
        const bool isDue = !hasVisit(slot, now) && slot.nextCheckAt <= now;
        if (isDue && !isLocked(slot.room_id, rooms)) tryToPlanVisit(slot, now);
    }
}

static bool isAnySlotTaken(const std::vector<VisitCharaDTO*>& slots, std::int64_t now) {
    return std::ranges::any_of(slots, [now](const VisitCharaDTO* slot) { return hasVisit(*slot, now); });
}

// Decides whether and when the character of this slot visits the player next. Some characters only come as a group,
// with a leader. If they cannot come, the next attempt is postponed for some time.
void VisitPlan::tryToPlanVisit(VisitCharaDTO& slot, std::int64_t now) {
    if (_availableMoney <= 0) {  // the player has to pay for each visit
        postponeVisits({&slot}, NoVisitReason::NoMoney, now);
        return;
    }
    const Group group = findGroup(slot);
    if (!group.leader) return;  // this furniture does not attract the leader, so the group never comes
    // If another visitor is in the way, nothing is postponed: the next update looks again.
    if (isFurnitureTaken(slot, now)) return;
    if (isAnySlotTaken(group.members, now)) return;

    const NoVisitReason obstacle = planVisit(group, now);
    if (obstacle != NoVisitReason::None) postponeVisits(group.members, obstacle, now);
}

// In the tutorial, a visitor has to come at once. This goes through all possible ones, each of whom has a slot in the
// plan, until one can come, alone or together with a group.
void VisitPlan::startTutorialVisit(std::int64_t now, const Rooms& rooms) {
    for (VisitCharaDTO& slot : _slots) {
        const Group group = findGroup(slot);
        // Visitors who cannot come for these reasons are only skipped, and may come right after the tutorial. Those who
        // are postponed below have to wait longer.
        if (!group.leader || isFurnitureTaken(slot, now) || isLocked(slot.room_id, rooms)) continue;
        if (!isUnlocked(*group.leader, now)) {
            postponeVisits(group.members, NoVisitReason::NotUnlocked, now);
            continue;
        }
        const std::int64_t minutes = group.leader->master.visit_time_min;
        const Stay stay{.visitAt = now, .leaveAt = now + minutes * secondsPerMinute};
        const NoVisitReason obstacle = planStay(group.members, stay, now);
        if (obstacle == NoVisitReason::None) return;  // the tutorial needs no other visits
        postponeVisits(group.members, obstacle, now);
    }
}

static std::int64_t pricePerMinuteOf(const std::vector<VisitCharaDTO*>& members) {
    std::int64_t price = 0;
    for (const VisitCharaDTO* visit : members) price += std::llround(visit->master.steal_money_rate * secondsPerMinute);
    return price;
}

// Chance decides whether these characters come, when, and for how long. The player has to pay for each minute.
NoVisitReason VisitPlan::planVisit(const Group& group, std::int64_t now) {
    const VisitCharaDTO& leader = *group.leader;  // the leader's odds and times count for the whole group
    if (!isUnlocked(leader, now)) return NoVisitReason::NotUnlocked;
    if (!happensAtRandom(leader.master.visit_room_rate)) return NoVisitReason::BadLuck;

    const std::int64_t minMinutes = leader.master.visit_time_min;
    const std::int64_t maxMinutes = leader.master.visit_time_max;
    const std::int64_t pricePerMinute = pricePerMinuteOf(group.members);
    const std::int64_t affordableMinutes = pricePerMinute > 0 ? _availableMoney / pricePerMinute : maxMinutes;
    // Even if `minMinutes` is 0, nobody comes to a player who could not pay for a single minute.
    const std::int64_t neededMinutes = std::max<std::int64_t>(minMinutes, 1);
    if (affordableMinutes < neededMinutes) return NoVisitReason::NoMoney;
    const std::int64_t minutes = getRandomInteger(minMinutes, std::min(maxMinutes, affordableMinutes));
    const RoomParamEntity& rules = game()->getRoomParam();
    const int secondsUntilVisit = getRandomInteger(rules.chara_visit_wait_min, rules.chara_visit_wait_max);
    const std::int64_t visitAt = now + secondsUntilVisit;
    return planStay(group.members, {.visitAt = visitAt, .leaveAt = visitAt + minutes * secondsPerMinute}, now);
}

// Nullopt if one of the members gets no seat.
static std::optional<std::vector<int>> takeSeats(Seats freeSeats, const std::vector<VisitCharaDTO*>& members) {
    std::vector<int> seats;
    for (const VisitCharaDTO* visit : members) {
        const std::string& rule = visit->master.position;
        seats.push_back(freeSeats.take(rule));  // 0 if no allowed seat is free
    }
    const bool isAnyMissing = std::ranges::count(seats, 0) > 0;
    return isAnyMissing ? std::nullopt : std::optional(seats);
}

// Characters who visit together arrive and leave at the same time (`stay`), and only come if there is a seat for each.
NoVisitReason VisitPlan::planStay(std::vector<VisitCharaDTO*> members, Stay stay, std::int64_t now) {
    // Members who need a newer version of the app stay away, but the others still come.
    std::erase_if(members, [](const VisitCharaDTO* slot) { return !game()->isUnlockedAppVer(slot->master); });
    if (members.empty()) return NoVisitReason::NotUnlocked;
    const Seats freeSeats = getFreeSeats(*members.front(), now);  // all members come to the same piece of furniture
    const std::optional<std::vector<int>> seats = takeSeats(freeSeats, members);
    if (!seats) return NoVisitReason::NoSeat;
    for (std::size_t i = 0; i < members.size(); ++i) planCharaVisit(*members[i], stay, (*seats)[i]);
    return NoVisitReason::None;
}

// Notes that a character will come to the player's room, when, and on which seat. `slot`: the character's place in the
// plan.
void VisitPlan::planCharaVisit(VisitCharaDTO& slot, Stay stay, int seat) {
    slot.sub_chara_id = 0;  // no uninvited guest comes instead
    slot.position = seat;
    slot.visitAt = stay.visitAt;
    slot.leaveAt = stay.leaveAt;
    slot.isLoveFilled = false;                                   // true once the player has stroked the visitor
    slot.isNotified = false;                                     // true once the player has seen the visitor
    slot.unVisitfactor = static_cast<int>(NoVisitReason::None);  // the reason if nobody comes
    // The player pays after the visit, but the money is set aside now, so that it is not planned for other visits, too.
    const std::int64_t price = std::llround(priceOf(slot));  // depends on the times above
    _availableMoney = std::max<std::int64_t>(_availableMoney - price, 0);
    _isChanged = true;
}
