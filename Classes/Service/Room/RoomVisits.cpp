// RoomService: carries out the VisitPlan. After a visit, the player pays, and the visitor's love grows.
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/Balance.h"
#include "Utils/TimeUtil.h"
#include <ranges>

using PWUtils::TimeUtil::getNow;

bool RoomService::init() {
    _history.load();
    for (const auto& [id, piece] : furnishings()->getPlayerFurnitureEntityList())
        if (piece.isInUse) _plan.addOrMoveSlots(piece);
    _plan.restore(allRows<PlayerVisitCharaEntity>());
    return true;
}

std::vector<VisitCharaDTO> RoomService::getVisitCharaDtoList(int furniturePieceId) const {
    std::vector<VisitCharaDTO> visits;
    for (const VisitCharaDTO& visit : _plan.getSlots())
        if (visit.player_furniture_id == furniturePieceId) visits.push_back(visit);
    return visits;
}

void RoomService::savePlayerVisitCharaInfo() {
    PlayerDAO<PlayerVisitCharaEntity>::getInstance()->insertMultipleRecords(_plan.makeRows(), true);
}

void RoomService::savePlayerRoomInfo() {
    Transaction transaction;
    game()->savePlayerRoomData();
    savePlayerVisitCharaInfo();
    transaction.commit();
}

// Saves the visits of which the player has not been told yet: for each room, only the latest ones.
void RoomService::saveHistory() {
    std::map<int, std::size_t> countByRoom;
    std::vector<int> tooOld;
    for (const auto& [id, visit] : std::views::reverse(_history.rows())) {  // the latest first
        std::size_t& count = countByRoom[visit.room_id];
        ++count;
        if (count > longestHistory) tooOld.push_back(id);
    }
    if (tooOld.empty())
        _history.save();
    else
        _history.remove(tooOld);  // also saves
}

// ---- The plan ----

void RoomService::updateVisitPlan() { updateVisitPlan(getNow()); }

// Decides who leaves the player's rooms, and who comes next. Called when time has passed, and when the player has more
// money, which visitors cost.
void RoomService::updateVisitPlan(std::int64_t now) {
    if (!common()->isMainTutorialFinished()) return;
    // Nothing is saved during a turn on the board. If the game were killed, a visit planned now would be lost, but the
    // phone would still notify the player of it.
    if (game()->getIsPreventingSave()) return;

    Transaction transaction;
    const auto endedVisits = _plan.checkOutOverStayer(now, game()->_playerRoomList);
    if (!endedVisits.empty()) chargeForVisits(endedVisits);
    const bool isPlanChanged = _plan.update(now, game()->_playerRoomList, player().yen);
    if (isPlanChanged || !endedVisits.empty()) savePlayerRoomInfo();
    transaction.commit();
}

void RoomService::chargeForVisits(const std::vector<PlayerVisitCharaHistoryEntity>& endedVisits) {
    for (const PlayerVisitCharaHistoryEntity& visit : endedVisits) chargeForVisit(visit);
    game()->savePlayerData();
    saveHistory();
    // Sent even if nothing was paid, as some screens then also update the number of visitors.
    notifyBalanceChanged();
}

void RoomService::updateTutorialVisitPlan() {
    constexpr int firstRoom = 1;
    _plan.startTutorialVisit(getNow(), game()->_playerRoomList);
    addPlayerClothesIfInStay(firstRoom);
    savePlayerRoomInfo();
}

// When a visitor has left, the player pays for the visit, and the visitor loves the player more. A popup will tell the
// player of both.
void RoomService::chargeForVisit(PlayerVisitCharaHistoryEntity visit) {
    CharaDTO* chara = game()->findPlayerChara(visit.chara_id);
    const int addedLove = chara ? chara->addLove(visit.earnedLoveRate, game()->getRoomParam().love_rate_max) : 0;
    visit.earnedLoveRate = addedLove;  // until now, the planned love: less is added near the maximum
    // The visit was planned with a rounded price per minute, so it may cost more than the player has.
    visit.yen = std::min(visit.yen, player().yen);
    game()->increaseYen(-visit.yen, /*replanVisits=*/false);
    const bool isVisitorKnown = visit.chara_id > 0 || visit.sub_chara_id > 0;
    if (!isVisitorKnown) return;  // new master data lacks the visitor, so the popup could not name them
    visit.id = _history.nextId();
    _history.add(visit);
}

// ---- The debug menu's simulation ----

// Works on copies of the plan and the rooms, so that the player's own visits stay as they are.
struct VisitSimulation {
    VisitPlan plan;
    VisitPlan::Rooms rooms = {};
    std::int64_t yen;
    std::vector<RoomService::TestVisitPlanResult> results = {};  // one for each visitor
};

static void sendCharasAway(VisitSimulation& simulation, std::int64_t now) {
    const std::vector<VisitCharaDTO> visits = simulation.plan.getSlots();  // a copy, as sendAway() changes the slots
    for (const VisitCharaDTO& visit : visits)
        if (visit.isInStay(now) && !visit.isSubChara()) simulation.plan.sendAway(visit, now);
}

// Sub characters are uninvited guests. They steal money at the end of their visit, but whoever sends them away before
// gets a reward.
static void sendSubCharasAway(VisitSimulation& simulation, std::int64_t now) {
    const std::vector<VisitCharaDTO> visits = simulation.plan.getSlots();  // a copy, as sendAway() changes the slots
    for (const VisitCharaDTO& visit : visits) {
        if (!visit.isInStay(now) || !visit.isSubChara()) continue;
        simulation.yen += rowOrBlank<SubCharaEntity>(visit.sub_chara_id).reward_money;
        simulation.plan.sendAway(visit, now);
    }
}

// A step of the debug menu's simulation of who would visit the player's rooms. Ends the visits that are over by now,
// and plans new ones.
static void updatePlan(VisitSimulation& simulation, std::int64_t now) {
    // Visitors cost the player money, which is paid when they leave.
    for (const auto& endedVisit : simulation.plan.checkOutOverStayer(now, simulation.rooms))
        simulation.yen = std::max<std::int64_t>(simulation.yen - endedVisit.yen, 0);
    simulation.plan.update(now, simulation.rooms, simulation.yen);
    // The debug menu shows a result for each possible visitor. This adds the visitor's next visit, or why there is
    // none: both are in the visitor's slot in the plan.
    for (RoomService::TestVisitPlanResult& result : simulation.results) {
        const VisitCharaDTO* slot = simulation.plan.find(result.visit.player_furniture_id, result.visit.visit_chara_id);
        if (slot) result.add(*slot);
    }
}

static bool isDue(std::int64_t second, std::int64_t interval) { return interval > 0 && second % interval == 0; }

// The debug menu can simulate who would visit the player's rooms. The simulation begins without visitors, and has
// copies of the rooms and of the plan of visits, so that the player's own stay as they are.
static void prepareSimulation(VisitSimulation& simulation) {
    simulation.plan.cancelAllVisits();
    for (const auto& [id, room] : game()->_playerRoomList.rows()) simulation.rooms.add(room);
    simulation.rooms.forEach([](PlayerRoomEntity& room) {
        room.sub_chara_next_check_at = 0;  // sub characters may come immediately
    });
    // The plan has a slot for each possible visitor to each piece of furniture. The debug menu shows a result for each
    // of them, to which the simulated visits are added later.
    for (const VisitCharaDTO& slot : simulation.plan.getSlots()) {
        RoomService::TestVisitPlanResult& result = simulation.results.emplace_back();
        result.visit = slot;
        result.furnitureName = rowOrBlank<FurnitureEntity>(slot.master.furniture_id).name;
    }
}

// Simulates for the debug menu who would visit the player's rooms in the next `duration` seconds. The intervals are in
// seconds, too. Sub characters are uninvited guests.
std::vector<RoomService::TestVisitPlanResult> RoomService::testVisitPlan(std::int64_t duration,
                                                                         std::int64_t planInterval,
                                                                         std::int64_t charaKickOutInterval,
                                                                         std::int64_t subCharaKickOutInterval) const {
    VisitSimulation simulation{.plan = _plan, .yen = player().yen};
    prepareSimulation(simulation);
    const std::int64_t start = getNow();
    for (std::int64_t second = 1; second <= duration; ++second) {
        const std::int64_t now = start + second;
        if (isDue(second, charaKickOutInterval)) sendCharasAway(simulation, now);
        if (isDue(second, subCharaKickOutInterval)) sendSubCharasAway(simulation, now);
        const bool isUpdateDue = planInterval <= 0 || isDue(second, planInterval);  // 0: every second
        if (isUpdateDue) updatePlan(simulation, now);
    }
    return simulation.results;
}

// Called after each update of the plan.
void RoomService::TestVisitPlanResult::add(const VisitCharaDTO& slot) {
    const bool hasVisit = slot.visitAt > 0;
    // emplace() ignores a visit that was added before.
    if (hasVisit && !slot.isSubChara()) visits.emplace(slot.visitAt, slot.leaveAt);
    const bool isTryCounted = triesCounted.contains(slot.nextCheckAt);
    if (!isTryCounted) countNoVisitReason(slot);
}

// A planned visit has the reason None, which is counted only once, however many visits there are.
void RoomService::TestVisitPlanResult::countNoVisitReason(const VisitCharaDTO& slot) {
    // The visitor's next chance comes at nextCheckAt. Until then, each update of the plan brings the same result again,
    // which add() now skips. If nextCheckAt is 0, each update is a new chance, and all results count.
    if (slot.nextCheckAt > 0) triesCounted.insert(slot.nextCheckAt);
    int& count = noVisitReasons[slot.unVisitfactor];
    const bool hasVisit = slot.visitAt > 0;
    if (!hasVisit || count == 0) ++count;
}
