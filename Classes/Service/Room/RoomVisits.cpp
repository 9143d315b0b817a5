// RoomService: carries out the plan of visits. Takes the money that the visits cost, adds the love that they bring, and
// stores the visits.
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
        if (piece.isInUse) _plan.addPiece(piece);
    _plan.restore(allRows<PlayerVisitCharaEntity>());
    return true;
}

std::vector<VisitCharaDTO> RoomService::getVisitCharaDtoList(int furniturePieceId) const {
    std::vector<VisitCharaDTO> visits;
    for (const VisitCharaDTO& visit : _plan.getVisits())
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

// Saves the past visits of which the player has not been told yet, but only the latest for each room.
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

// Called when time has passed, and when the player has more money. Ends the visits whose time is over, for which the
// player has to pay, and plans new ones.
void RoomService::updateVisitPlan(std::int64_t now) {
    if (!common()->isMainTutorialFinished()) return;
    // During a turn on the board, nothing is saved. If the game is killed then, a new visit would be lost, while its
    // notification on the phone would still appear.
    if (game()->getIsPreventingSave()) return;

    Transaction transaction;
    const auto bills = _plan.checkOutOverStayer(now, game()->_playerRoomList);  // ends visits
    const bool hasAnyEnded = !bills.empty();
    if (hasAnyEnded) chargeVisits(bills);  // takes the money from the player
    const bool isPlanChanged = _plan.update(now, game()->_playerRoomList, player().yen);
    if (isPlanChanged || hasAnyEnded) savePlayerRoomInfo();
    transaction.commit();
}

// Takes the money for past visits from the player, and tells the screens.
void RoomService::chargeVisits(const std::vector<PlayerVisitCharaHistoryEntity>& bills) {
    for (const PlayerVisitCharaHistoryEntity& bill : bills) chargeVisit(bill);
    game()->savePlayerData();
    saveHistory();
    // Some screens show how many visitors there are, so they have to be updated even if no money was paid.
    sendOwnedChanged();
}

void RoomService::updateTutorialVisitPlan() {
    constexpr int firstRoom = 1;
    _plan.planTutorialVisit(getNow(), game()->_playerRoomList);
    addPlayerClothesIfInStay(firstRoom);
    savePlayerRoomInfo();
}

// Takes the money for a past visit from the player, and adds the love that it has brought. Then stores the bill in the
// history.
void RoomService::chargeVisit(PlayerVisitCharaHistoryEntity bill) {
    CharaDTO* chara = game()->findPlayerChara(bill.chara_id);
    bill.earnedLoveRate = chara ? chara->addLove(bill.earnedLoveRate, game()->getRoomParam().love_rate_max) : 0;
    bill.yen = std::min(bill.yen, player().yen);  // the price may be a little higher than planned, due to rounding
    game()->increaseYen(-bill.yen, /*replanVisits=*/false);
    const bool isVisitorKnown = bill.chara_id > 0 || bill.sub_chara_id > 0;
    if (!isVisitorKnown) return;  // then the player cannot be told who was there
    bill.id = _history.nextId();
    _history.add(bill);
}

// ---- The debug menu's simulation ----

// A simulation has copies of the plan, the rooms and the money, so nothing really changes.
struct VisitSimulation {
    VisitPlan plan;
    VisitPlan::Rooms rooms = {};
    std::int64_t yen;
    std::vector<RoomService::TestVisitPlanResult> results = {};  // one result for each visitor
};

// Sends visitors away, as a player would: the characters, the uninvited guests (sub characters), or both. The player
// gets a reward for each uninvited guest.
static void sendVisitorsAway(VisitSimulation& simulation, std::int64_t now, bool areCharasDue, bool areSubCharasDue) {
    for (const VisitCharaDTO& visit : simulation.plan.getVisits()) {
        const bool isDue = visit.isSubChara() ? areSubCharasDue : areCharasDue;
        if (!isDue || !visit.isInStay(now)) continue;
        if (visit.isSubChara()) simulation.yen += rowOrBlank<SubCharaEntity>(visit.sub_chara_id).reward_money;
        simulation.plan.sendAway(visit, now);
    }
}

// Does the same as updateVisitPlan(): ends the visits whose time is over, and plans new ones. Then notes the results.
static void updatePlan(VisitSimulation& simulation, std::int64_t now) {
    auto& [plan, rooms, yen, results] = simulation;
    for (const auto& bill : plan.checkOutOverStayer(now, rooms)) yen = std::max<std::int64_t>(yen - bill.yen, 0);
    plan.update(now, rooms, yen);
    for (RoomService::TestVisitPlanResult& result : results) {
        const VisitCharaDTO* visit = plan.find(result.visit.player_furniture_id, result.visit.visit_chara_id);
        if (visit) result.add(*visit);
    }
}

// Whether something that happens every `interval` seconds happens in this second. With an interval of 0, this never
// happens.
static bool isDue(std::int64_t second, std::int64_t interval) { return interval > 0 && second % interval == 0; }

// Copies the player's rooms, clears all visits, and adds an empty result for each visitor.
static void prepareSimulation(VisitSimulation& simulation) {
    simulation.plan.clear();
    for (const auto& [id, room] : game()->_playerRoomList.rows()) simulation.rooms.add(room);
    simulation.rooms.forEach([](PlayerRoomEntity& room) {
        room.sub_chara_next_check_at = 0;  // uninvited guests (sub characters) may come at once
    });
    for (const VisitCharaDTO& visit : simulation.plan.getVisits()) {
        const std::string furnitureName = rowOrBlank<FurnitureEntity>(visit.master.furniture_id).name;
        simulation.results.push_back({visit, furnitureName, {}, {}, {}});
    }
}

// Simulates `duration` seconds of visits, and returns what has happened to each visitor. The intervals, in seconds,
// tell how often the plan is updated, and how often visitors are sent away.
std::vector<RoomService::TestVisitPlanResult> RoomService::testVisitPlan(std::int64_t duration,
                                                                         std::int64_t planInterval,
                                                                         std::int64_t charaKickOutInterval,
                                                                         std::int64_t subCharaKickOutInterval) const {
    VisitSimulation simulation{.plan = _plan, .yen = player().yen};
    prepareSimulation(simulation);
    const std::int64_t start = getNow();
    for (std::int64_t second = 1; second <= duration; ++second) {
        const std::int64_t now = start + second;
        sendVisitorsAway(simulation, now, isDue(second, charaKickOutInterval), isDue(second, subCharaKickOutInterval));
        const bool isUpdateDue = planInterval <= 0 || isDue(second, planInterval);  // 0: every second
        if (isUpdateDue) updatePlan(simulation, now);
    }
    return simulation.results;
}

// Called after each update of the plan, with the visitor's slot. Notes the planned visit or, if no visit could be
// planned, counts the reason.
void RoomService::TestVisitPlanResult::add(const VisitCharaDTO& planned) {
    const bool hasVisit = planned.visitAt > 0;
    // A failed try stays in the slot until the next try, and is counted only once.
    const bool isCounted = checkedAt.contains(planned.nextCheckAt);  // a new try would also plan a new time
    if (!isCounted) {
        int& count = unVisitFactors[planned.unVisitfactor];  // by the reason why there is no visit
        count = hasVisit ? std::max(count, 1) : count + 1;   // a planned visit is no failure, and is only listed
    }
    if (planned.nextCheckAt > 0) checkedAt.insert(planned.nextCheckAt);
    if (hasVisit && !planned.isSubChara()) visits.emplace(planned.visitAt, planned.leaveAt);
}
