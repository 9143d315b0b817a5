// RoomService: carries out the plan of visits. Takes the money that the visits cost, adds the love that they bring, and
// stores them.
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
    PlayerDAO<PlayerVisitCharaEntity>::getInstance()->insertMultipleRecords(_plan.getRows(), true);
}

void RoomService::savePlayerRoomInfo() {
    Transaction together;
    game()->savePlayerRoomData();
    savePlayerVisitCharaInfo();
    together.commit();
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
    // A visit that is not saved would be lost if the game is killed, while its notification would still appear.
    if (game()->getIsPreventingSave()) return;

    Transaction together;
    const auto bills = _plan.checkOutOverStayer(now, game()->_playerRoomList);
    const bool hasAnyEnded = !bills.empty();
    for (const PlayerVisitCharaHistoryEntity& bill : bills) chargeVisit(bill);
    if (hasAnyEnded) {
        game()->savePlayerData();
        saveHistory();
        tellOwnedChanged();  // even if the player's money has not changed: some screens also show how many visitors
                             // there are
    }
    const bool isPlanChanged = _plan.update(now, game()->_playerRoomList, player().yen);
    if (isPlanChanged || hasAnyEnded) savePlayerRoomInfo();
    together.commit();
}

void RoomService::updateTutorialVisitPlan() {
    constexpr int firstRoom = 1;
    _plan.planTutorialVisit(getNow(), game()->_playerRoomList);
    addPlayerClothesIfInStay(firstRoom);
    savePlayerRoomInfo();
}

// Takes the money for a past visit from the player, and adds the love that it has brought. The bill then becomes an
// entry of the history, with the amounts that the player has really paid and got.
void RoomService::chargeVisit(PlayerVisitCharaHistoryEntity bill) {
    CharaDTO* chara = game()->findPlayerChara(bill.chara_id);
    bill.earnedLoveRate = chara ? chara->addLove(bill.earnedLoveRate, game()->getRoomParam().love_rate_max) : 0;
    bill.yen = std::min(bill.yen, player().yen);  // the price may be a little higher than planned, due to rounding
    game()->increaseYen(-bill.yen, /*replanVisits=*/false);
    const bool isVisitorKnown = bill.chara_id > 0 || bill.sub_chara_id > 0;
    if (!isVisitorKnown) return;
    bill.id = _history.nextId();
    _history.add(bill);
}

// ---- The debug menu's simulation ----

// Simulates `duration` seconds of visits, and returns what has happened to each visitor.
std::vector<RoomService::TestVisitPlanResult> RoomService::testVisitPlan(std::int64_t duration,
                                                                         std::int64_t planInterval,
                                                                         std::int64_t charaKickOutInterval,
                                                                         std::int64_t subCharaKickOutInterval) const {
    // The simulation begins without visits. It uses copies of the plan, the rooms and the money, so nothing really
    // changes.
    VisitPlan plan = _plan;
    plan.clear();
    VisitPlan::Rooms rooms;
    for (const auto& [id, room] : game()->_playerRoomList.rows()) rooms.add(room);
    rooms.forEach([](PlayerRoomEntity& room) { room.sub_chara_next_check_at = 0; });
    std::int64_t yen = player().yen;

    std::vector<TestVisitPlanResult> results;
    for (const VisitCharaDTO& visit : plan.getVisits())
        results.push_back({visit, rowOrBlank<FurnitureEntity>(visit.master.furniture_id).name, {}, {}, {}});

    const std::int64_t start = getNow();
    auto isDue = [](std::int64_t second, std::int64_t interval) { return interval > 0 && second % interval == 0; };
    auto sendVisitorsAway = [&](std::int64_t second) {
        const std::int64_t now = start + second;
        for (const VisitCharaDTO& visit : plan.getVisits()) {
            const std::int64_t kickOutInterval = visit.isSubChara() ? subCharaKickOutInterval : charaKickOutInterval;
            if (!visit.isInStay(now) || !isDue(second, kickOutInterval)) continue;
            if (visit.isSubChara()) yen += rowOrBlank<SubCharaEntity>(visit.sub_chara_id).reward_money;
            plan.sendAway(visit, now);
        }
    };
    auto updatePlan = [&](std::int64_t second) {
        const std::int64_t now = start + second;
        for (const auto& bill : plan.checkOutOverStayer(now, rooms)) yen = std::max<std::int64_t>(yen - bill.yen, 0);
        plan.update(now, rooms, yen);
        for (TestVisitPlanResult& result : results) {
            const VisitCharaDTO* visit = plan.find(result.visit.player_furniture_id, result.visit.visit_chara_id);
            if (visit) result.add(*visit);
        }
    };
    for (std::int64_t second = 1; second <= duration; ++second) {
        sendVisitorsAway(second);
        const bool isUpdateDue = planInterval <= 0 || isDue(second, planInterval);
        if (isUpdateDue) updatePlan(second);
    }
    return results;
}

// Adds the state of a visitor's plan after an update. Each try to plan a visit is counted once: `checkedAt` has the
// times of those that were counted.
void RoomService::TestVisitPlanResult::add(const VisitCharaDTO& planned) {
    const bool isCounted = checkedAt.contains(planned.nextCheckAt);
    if (!isCounted) {
        int& count = unVisitFactors[planned.unVisitfactor];
        const bool hasVisit = planned.visitAt > 0;
        if (!hasVisit || count == 0) ++count;  // a planned visit is no failure, and is only noted once
    }
    if (planned.nextCheckAt > 0) checkedAt.insert(planned.nextCheckAt);
    if (planned.visitAt > 0 && !planned.isSubChara()) visits.emplace(planned.visitAt, planned.leaveAt);
}
