// RoomService: stroking visitors, their presents, sending them away, and what is told of visits.
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "DataModel/Room/VisitCharaCommentEntity.h"
#include "DataModel/Room/VisitSubCharaCommentEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Utils/Draw.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"

using PWUtils::TimeUtil::getNow;

// ---- Love and presents ----

void RoomService::addLoveRateByStroke(const VisitCharaDTO& visit) {
    VisitCharaDTO* stroked = _plan.findStay(visit);
    if (visit.isSubChara() || !stroked) return;
    Transaction together;
    game()->increaseLoveRate(visit.charaId, game()->getRoomParam().stroke_add_love_rate);
    stroked->isLoveFilled = true;
    savePlayerVisitCharaInfo();
    together.commit();
}

std::vector<PresentEntity> RoomService::getGivePresentList(int charaId) const {
    int love = game()->getPlayerCharaInfo(charaId).love_rate;
    auto presents = rowsWhere<PresentEntity>([=](const PresentEntity& present) {
        return present.chara_id == charaId && present.love_rate <= love && game()->hasFileOf(present);
    });
    for (const PlayerPresentEntity& given : allRows<PlayerPresentEntity>())
        std::erase_if(presents, [&](const PresentEntity& present) { return present.id == given.present_id; });
    std::ranges::stable_sort(presents, {}, &PresentEntity::love_rate);
    return presents;
}

std::vector<RoomService::Giver> RoomService::getGivePresentListOfRoom(int roomId) const {
    std::vector<Giver> list;
    std::int64_t now = getNow();
    for (const CharaDTO& chara : game()->_playerCharaList) {
        auto visit = std::ranges::find_if(_plan.getVisits(), [&](const VisitCharaDTO& visit) {
            return visit.room_id == roomId && !visit.isSubChara() && visit.charaId == chara.id && visit.isInStay(now);
        });
        if (visit == _plan.getVisits().end()) continue;
        if (auto presents = getGivePresentList(chara.id); !presents.empty()) list.push_back({*visit, presents});
    }
    return list;
}

void RoomService::saveRecievedPresent(const PresentEntity& present) {
    PlayerDAO<PlayerPresentEntity>::getInstance()->addRecord({0, present.chara_id, present.id});
    CommonService::sendEvent("present-" + std::to_string(present.chara_id), std::to_string(present.id));
}

// ---- Sending a visitor away: no charge, no love and no notice of the visit ----

void RoomService::kickOutChara(const VisitCharaDTO& visit) {
    if (_plan.sendAway(visit, getNow())) savePlayerVisitCharaInfo();
}

std::string RoomService::getKickOutVoice(int subCharaId) const {
    return rowOrBlank<SubCharaEntity>(subCharaId).voice_kick_out;
}

std::int64_t RoomService::kickOutSubChara(const VisitCharaDTO& visit) {
    if (!visit.isSubChara() || !_plan.sendAway(visit, getNow())) return 0;
    std::int64_t reward = rowOrBlank<SubCharaEntity>(visit.sub_chara_id).reward_money;
    game()->increaseYen(reward, false);
    Transaction together;  // so that the reward cannot be granted twice
    game()->savePlayerData();
    savePlayerVisitCharaInfo();
    together.commit();
    return reward;
}

// ---- Who is here ----

bool RoomService::hasVisitCharaInStay(int roomId) const {
    return std::ranges::any_of(_plan.getVisits(), [roomId, now = getNow()](const VisitCharaDTO& visit) {
        return visit.room_id == roomId && !visit.isNotified && visit.isInStay(now);
    });
}

void RoomService::updateVisitCharaNotifiedIfIsStay(int roomId) {
    if (!hasVisitCharaInStay(roomId)) return;
    _plan.setNotified(roomId, getNow());
    savePlayerVisitCharaInfo();
}

void RoomService::addPlayerClothesIfInStay(int roomId) {
    std::set<int> clothes;
    for (std::int64_t now = getNow(); const VisitCharaDTO& visit : _plan.getVisits())
        if (visit.room_id == roomId && !visit.isSubChara() && visit.isInStay(now))
            clothes.insert(visit.master.clothes_id);
    game()->addPlayerClothes(clothes, true);
}

void RoomService::startMonitoring(const char* monitor, bool isCurrentRoomLeftOut) {
    auto look = [this, isCurrentRoomLeftOut, wasWaiting = false](float) mutable {
        int currentRoom = player().current_room_id;
        bool isWaiting = std::ranges::any_of(_plan.getVisits(), [=, now = getNow()](const VisitCharaDTO& visit) {
            return !visit.isNotified && visit.isInStay(now) && !(isCurrentRoomLeftOut && visit.room_id == currentRoom);
        });
        if (isWaiting != std::exchange(wasWaiting, isWaiting))
            engine::dispatchEvent(GameEvent::charaCameToRoom, isWaiting);
    };
    engine::schedule(this, monitor, look, 1);
}

static constexpr const char *allRooms = "monitoringVisitChara", *otherRooms = "monitoringOtherRoomVisitChara";
void RoomService::startMonitoringVisitChara() { startMonitoring(allRooms, false); }
void RoomService::stopMonitoringVisitChara() { engine::unschedule(this, allRooms); }
void RoomService::startMonitoringOtherRoomVisitChara() { startMonitoring(otherRooms, true); }
void RoomService::stopMonitoringOtherRoomVisitChara() { engine::unschedule(this, otherRooms); }

// ---- Notifications ----

std::vector<std::int64_t> RoomService::getLocalPushNewCharaInfo(std::int64_t now) const {
    std::vector<std::int64_t> arrivals;
    for (const VisitCharaDTO& visit : _plan.getVisits())
        if (!visit.isSubChara() && visit.validateVisitPlan(now) && !visit.isInStay(now) &&
            !game()->_playerClothesMap.has(visit.master.clothes_id))
            arrivals.push_back(visit.visitAt);
    return arrivals;
}

std::map<std::string, std::int64_t> RoomService::getLocalPushSubCharaInfo(std::int64_t now) const {
    std::map<std::string, std::int64_t> arrivals;
    for (const VisitCharaDTO& visit : _plan.getVisits()) {
        if (!visit.isSubChara() || !visit.validateVisitPlan(now) || visit.isInStay(now)) continue;
        if (auto guest = rowById<SubCharaEntity>(visit.sub_chara_id)) arrivals.emplace(guest->name, visit.visitAt);
    }
    return arrivals;
}

bool RoomService::hasVisitCharaHistoryList(int roomId) const {
    return std::ranges::any_of(_history.rows(), [=](const auto& row) { return row.second.room_id == roomId; });
}

template <class Comment> static std::string drawComment(int Comment::* owner, int id) {
    auto comments = rowsWhere<Comment>([=](const Comment& row) { return row.*owner == id; });
    const Comment* drawn = Draw::any(comments);
    return drawn ? drawn->comment : "";
}

std::vector<VisitCharaHistoryDTO> RoomService::getVisitCharaHistoryList(int roomId) {
    engine::SeparateRandomness separate;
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
    // An older version has stored more than the latest.
    list.erase(list.begin(), list.end() - std::min<std::ptrdiff_t>(std::ssize(list), longestHistory));
    return list;
}
