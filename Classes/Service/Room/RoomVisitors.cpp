// RoomService: stroking visitors, their presents, sending them away, and notifications of visits.
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Room/VisitCharaCommentEntity.h"
#include "DataModel/Room/VisitSubCharaCommentEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Utils/Draw.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"

using PWUtils::TimeUtil::getNow;

// A screen may still show a visitor whose stay is over, and whose next stay is already planned.
static bool isSameStay(const VisitCharaDTO* planned, const VisitCharaDTO& shown) {
    return planned && planned->visitAt == shown.visitAt;
}

// ---- Love and presents ----

void RoomService::addLoveRateByStroke(const VisitCharaDTO& visit) {
    VisitCharaDTO* stroked = findVisit(visit.player_furniture_id, visit.visit_chara_id);
    if (visit.isSubChara() || !isSameStay(stroked, visit)) return;
    Transaction together;
    game()->increaseLoveRate(visit.charaId, game()->getRoomParam().stroke_add_love_rate);
    stroked->isLoveFilled = true;
    savePlayerVisitCharaInfo();
    together.commit();
}

std::vector<PresentEntity> RoomService::getGivePresentList(int charaId) const {
    int love = game()->getPlayerCharaInfo(charaId).love_rate;
    auto presents = rowsWhere<PresentEntity>(
        [=](const PresentEntity& present) { return present.chara_id == charaId && present.love_rate <= love; });
    for (const PlayerPresentEntity& given : allRows<PlayerPresentEntity>())
        std::erase_if(presents, [&](const PresentEntity& present) { return present.id == given.present_id; });
    std::ranges::stable_sort(presents, {}, &PresentEntity::love_rate);
    return presents;
}

std::vector<std::pair<VisitCharaDTO, std::vector<PresentEntity>>>
RoomService::getGivePresentListOfRoom(int roomId) const {
    std::vector<std::pair<VisitCharaDTO, std::vector<PresentEntity>>> list;
    long now = getNow();
    for (const CharaDTO& chara : game()->_playerCharaList) {
        auto visit = std::ranges::find_if(_visits, [&](const VisitCharaDTO& visit) {
            return visit.room_id == roomId && !visit.isSubChara() && visit.charaId == chara.id && visit.isInStay(now);
        });
        if (visit == _visits.end()) continue;
        if (auto presents = getGivePresentList(chara.id); !presents.empty()) list.emplace_back(*visit, presents);
    }
    return list;
}

void RoomService::saveRecievedPresent(const PresentEntity& present) {
    PlayerDAO<PlayerPresentEntity>::getInstance()->addRecord({0, present.chara_id, present.id});
    CommonService::sendEvent("present-" + std::to_string(present.chara_id), std::to_string(present.id));
}

// ---- Sending a visitor away: no charge, no love and no notice of the visit ----

void RoomService::kickOutChara(const VisitCharaDTO& visit) {
    VisitCharaDTO* guest = findVisit(visit.player_furniture_id, visit.visit_chara_id);
    if (!isSameStay(guest, visit)) return;
    for (VisitCharaDTO* member : getParty(*guest)) member->resetPlan();
    savePlayerVisitCharaInfo();
}

std::string RoomService::getKickOutVoice(int subCharaId) const {
    return rowOrBlank<SubCharaEntity>(subCharaId).voice_kick_out;
}

std::int64_t RoomService::kickOutSubChara(const VisitCharaDTO& shown) {
    auto visit = std::ranges::find_if(_visits, [&](const VisitCharaDTO& visit) {
        return visit.player_furniture_id == shown.player_furniture_id && visit.isSubChara() &&
               isSameStay(&visit, shown);
    });
    if (visit == _visits.end()) return 0;
    std::int64_t reward = rowOrBlank<SubCharaEntity>(visit->sub_chara_id).reward_money;
    visit->resetPlan();
    game()->increaseYen(reward, false);
    Transaction together;  // so that the reward cannot be granted twice
    game()->savePlayerData();
    savePlayerVisitCharaInfo();
    together.commit();
    return reward;
}

void RoomService::lockRoom(int roomId) {
    PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    if (!room) return;
    room->isLocked = true;
    for (VisitCharaDTO& visit : _visits)
        if (visit.room_id == roomId) visit.resetPlan();
    savePlayerRoomInfo();
}

void RoomService::unlockRoom(int roomId) {
    PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    if (!room) return;
    room->isLocked = false;
    game()->savePlayerRoomData();
    updateVisitPlan();
}

bool RoomService::isRoomLocked(int roomId) const {
    const PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    return room && room->isLocked;
}

// ---- Who is here ----

bool RoomService::hasVisitCharaInStay(int roomId) const {
    return std::ranges::any_of(_visits, [roomId, now = getNow()](const VisitCharaDTO& visit) {
        return visit.room_id == roomId && !visit.isNotified && visit.isInStay(now);
    });
}

void RoomService::updateVisitCharaNotifiedIfIsStay(int roomId) {
    if (!hasVisitCharaInStay(roomId)) return;
    for (long now = getNow(); VisitCharaDTO & visit : _visits)
        if (visit.room_id == roomId && visit.isInStay(now)) visit.isNotified = true;
    savePlayerVisitCharaInfo();
}

void RoomService::addPlayerClothesIfInStay(int roomId) {
    std::set<int> clothes;
    for (long now = getNow(); const VisitCharaDTO& visit : _visits)
        if (visit.room_id == roomId && !visit.isSubChara() && visit.charaId > 0 && visit.isInStay(now))
            clothes.insert(visit.master.clothes_id);
    game()->addPlayerClothes(clothes, true);
}

// Dispatches charaCameToRoom every second while a visitor has not been noticed, until the monitor is stopped.
void RoomService::startMonitoring(const char* monitor, bool isCurrentRoomLeftOut) {
    auto look = [this, isCurrentRoomLeftOut](float) {
        int currentRoom = player().current_room_id;
        bool hasCome = std::ranges::any_of(_visits, [=, now = getNow()](const VisitCharaDTO& visit) {
            return !visit.isNotified && visit.isInStay(now) && !(isCurrentRoomLeftOut && visit.room_id == currentRoom);
        });
        if (hasCome) engine::dispatchEvent(GameEvent::charaCameToRoom);
    };
    engine::schedule(this, monitor, look, 1);
}

static constexpr const char *allRooms = "monitoringVisitChara", *otherRooms = "monitoringOtherRoomVisitChara";
void RoomService::startMonitoringVisitChara() { startMonitoring(allRooms, false); }
void RoomService::stopMonitoringVisitChara() { engine::unschedule(this, allRooms); }
void RoomService::startMonitoringOtherRoomVisitChara() { startMonitoring(otherRooms, true); }
void RoomService::stopMonitoringOtherRoomVisitChara() { engine::unschedule(this, otherRooms); }

// ---- Notifications ----

std::vector<long> RoomService::getLocalPushNewCharaInfo(long now) const {
    std::vector<long> arrivals;
    for (const VisitCharaDTO& visit : _visits)
        if (!visit.isSubChara() && visit.validateVisitPlan(now) && !visit.isInStay(now) &&
            !game()->_playerClothesMap.has(visit.master.clothes_id))
            arrivals.push_back(visit.visitAt);
    return arrivals;
}

std::map<std::string, long> RoomService::getLocalPushSubCharaInfo(long now) const {
    std::map<std::string, long> arrivals;
    for (const VisitCharaDTO& visit : _visits) {
        if (!visit.isSubChara() || !visit.validateVisitPlan(now) || visit.isInStay(now)) continue;
        if (auto guest = rowById<SubCharaEntity>(visit.sub_chara_id)) arrivals.emplace(guest->name, visit.visitAt);
    }
    return arrivals;
}

bool RoomService::hasVisitCharaHistoryList(int roomId) const {
    return std::ranges::any_of(_history.rows(), [=](const auto& row) { return row.second.room_id == roomId; });
}

template <class Comment> static std::string drawComment(int Comment::*owner, int id) {
    auto comments = rowsWhere<Comment>([=](const Comment& row) { return row.*owner == id; });
    const Comment* drawn = Draw::any(comments);
    return drawn ? drawn->comment : "";
}

std::vector<VisitCharaHistoryDTO> RoomService::getVisitCharaHistoryList(int roomId) {
    std::vector<VisitCharaHistoryDTO> list;
    std::vector<int> told;
    for (const auto& [id, visit] : _history.rows()) {
        if (visit.room_id != roomId) continue;
        told.push_back(id);
        if (visit.sub_chara_id > 0)
            list.push_back({visit, rowOrBlank<SubCharaEntity>(visit.sub_chara_id).name,
                            drawComment(&VisitSubCharaCommentEntity::sub_chara_id, visit.sub_chara_id)});
        else
            list.push_back({visit, rowOrBlank<CharaEntity>(visit.chara_id).name,
                            drawComment(&VisitCharaCommentEntity::clothes_id, visit.clothes_id)});
    }
    _history.remove(told);
    return list;
}

// ---- The debug menu's simulation ----

std::vector<RoomService::TestVisitPlanResult>
RoomService::testVisitPlan(long duration, long planInterval, long charaKickOutInterval, long subCharaKickOutInterval) {
    const auto visits = _visits;
    const auto history = _history;
    const auto rooms = game()->_playerRoomList.rows();
    const std::int64_t yen = player().yen;
    std::vector<TestVisitPlanResult> results;
    {
        Transaction forgotten;  // never committed, so the simulation stores nothing
        for (VisitCharaDTO& visit : _visits) {
            visit.resetPlan();
            TestVisitPlanResult& result = results.emplace_back();
            result.visit = visit;
            result.furnitureName = rowOrBlank<FurnitureEntity>(visit.master.furniture_id).name;
        }
        game()->_playerRoomList.forEach([](PlayerRoomEntity& room) { room.sub_chara_next_check_at = 0; });

        auto isDue = [](long passed, long interval) { return interval > 0 && passed % interval == 0; };
        const long start = getNow();
        for (long passed = 1; passed <= duration; ++passed) {
            const long now = start + passed;
            for (const VisitCharaDTO& visit : _visits) {
                if (!visit.isInStay(now)) continue;
                if (visit.isSubChara() && isDue(passed, subCharaKickOutInterval))
                    kickOutSubChara(visit);
                else if (isDue(passed, charaKickOutInterval))
                    kickOutChara(visit);
            }
            if (!isDue(passed, std::max(planInterval, 1L))) continue;
            updateVisitPlan(now);
            for (TestVisitPlanResult& result : results)
                result.note(*findVisit(result.visit.player_furniture_id, result.visit.visit_chara_id));
        }
    }
    _visits = visits;
    _history = history;
    game()->_playerRoomList.forEach(
        [&](PlayerRoomEntity& room) { room.sub_chara_next_check_at = rooms.at(room.id).sub_chara_next_check_at; });
    player().yen = yen;
    game()->savePlayerData();  // the love that was gained is kept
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
