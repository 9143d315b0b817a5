// RoomService: the visits, whose plan it carries out: it charges and grants what they cost and bring, and stores them.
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

std::vector<VisitCharaDTO> RoomService::getVisitCharaDtoList(int pieceId) const {
    std::vector<VisitCharaDTO> visits;
    for (const VisitCharaDTO& visit : _plan.getVisits())
        if (visit.player_furniture_id == pieceId) visits.push_back(visit);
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

void RoomService::saveHistory() {
    std::map<int, std::size_t> counts;  // by room
    std::vector<int> tooOld;
    for (const auto& [id, visit] : std::views::reverse(_history.rows()))
        if (++counts[visit.room_id] > longestHistory) tooOld.push_back(id);
    tooOld.empty() ? _history.save() : _history.remove(tooOld);
}

// ---- The plan ----

void RoomService::updateVisitPlan() { updateVisitPlan(getNow()); }

// No planning while saving is held back: a killed game would lose a visit that a notification has announced.
void RoomService::updateVisitPlan(std::int64_t now) {
    if (!common()->isMainTutorialFinished() || game()->getIsPreventingSave()) return;
    Transaction together;
    const auto bills = _plan.checkOutOverStayer(now, game()->_playerRoomList);
    for (const PlayerVisitCharaHistoryEntity& bill : bills) settle(bill);
    if (!bills.empty()) {  // once for all of them: many leave in a night
        game()->savePlayerData();
        saveHistory();
        tellOwnedChanged();  // also when the guests have paid nothing: the screens show who is there
    }
    if (_plan.update(now, game()->_playerRoomList, player().yen) || !bills.empty()) savePlayerRoomInfo();
    together.commit();
}

void RoomService::updateTutorialVisitPlan() {
    constexpr int firstRoom = 1;
    _plan.planTutorialVisit(getNow(), game()->_playerRoomList);
    addPlayerClothesIfInStay(firstRoom);
    savePlayerRoomInfo();
}

void RoomService::settle(PlayerVisitCharaHistoryEntity bill) {
    CharaDTO* guest = game()->findPlayerChara(bill.chara_id);
    bill.earnedLoveRate = guest ? guest->addLove(bill.earnedLoveRate, game()->getRoomParam().love_rate_max) : 0;
    bill.yen = std::min(bill.yen, player().yen);  // the minutes were planned by a rounded price
    game()->increaseYen(-bill.yen, false);
    if (bill.chara_id < 1 && bill.sub_chara_id < 1) return;
    bill.id = _history.nextId();
    _history.add(bill);
}

// ---- The debug menu's simulation ----

std::vector<RoomService::TestVisitPlanResult> RoomService::testVisitPlan(std::int64_t duration,
                                                                         std::int64_t planInterval,
                                                                         std::int64_t charaKickOutInterval,
                                                                         std::int64_t subCharaKickOutInterval) const {
    VisitPlan plan = _plan;
    VisitPlan::Rooms owned;
    for (const auto& [id, room] : game()->_playerRoomList.rows()) owned.add(room);
    std::int64_t yen = player().yen;
    std::vector<TestVisitPlanResult> results;
    plan.clear();
    owned.forEach([](PlayerRoomEntity& room) { room.sub_chara_next_check_at = 0; });
    for (const VisitCharaDTO& visit : plan.getVisits())
        results.push_back({visit, rowOrBlank<FurnitureEntity>(visit.master.furniture_id).name, {}, {}, {}});

    auto isDue = [](std::int64_t passed, std::int64_t interval) { return interval > 0 && passed % interval == 0; };
    const std::int64_t start = getNow();
    for (std::int64_t passed = 1; passed <= duration; ++passed) {
        const std::int64_t now = start + passed;
        for (const VisitCharaDTO& visit : plan.getVisits()) {
            if (!visit.isInStay(now) ||
                !isDue(passed, visit.isSubChara() ? subCharaKickOutInterval : charaKickOutInterval))
                continue;
            if (visit.isSubChara()) yen += rowOrBlank<SubCharaEntity>(visit.sub_chara_id).reward_money;
            plan.sendAway(visit, now);
        }
        if (!isDue(passed, std::max<std::int64_t>(planInterval, 1))) continue;
        for (const auto& bill : plan.checkOutOverStayer(now, owned)) yen = std::max<std::int64_t>(yen - bill.yen, 0);
        plan.update(now, owned, yen);
        for (TestVisitPlanResult& result : results)
            if (const VisitCharaDTO* visit = plan.find(result.visit.player_furniture_id, result.visit.visit_chara_id))
                result.note(*visit);
    }
    return results;
}

void RoomService::TestVisitPlanResult::note(const VisitCharaDTO& planned) {
    if (!checkedAt.contains(planned.nextCheckAt)) {
        int& count = unVisitFactors[planned.unVisitfactor];
        if (count == 0 || planned.visitAt == 0) ++count;
    }
    if (planned.nextCheckAt > 0) checkedAt.insert(planned.nextCheckAt);
    if (planned.visitAt > 0 && !planned.isSubChara()) visits.emplace(planned.visitAt, planned.leaveAt);
}
