// RoomService: what the player does with visitors, such as stroking them, and how the player learns of visits.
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
#include "Utils/Random.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"

using PWUtils::TimeUtil::getNow;

// ---- Love and presents ----

// Called when the player has stroked a visitor for long enough: the visitor then loves the player more. Only sub
// characters, who are uninvited guests, love nobody.
void RoomService::addLoveRateByStroke(const VisitCharaDTO& visit) {
    VisitCharaDTO* stroked = _plan.findSlotOfVisit(visit);  // null if the visit has just ended
    if (!stroked || visit.isSubChara()) return;
    Transaction transaction;
    game()->increaseLoveRate(visit.charaId, game()->getRoomParam().stroke_add_love_rate);
    stroked->isLoveFilled = true;  // more strokes bring nothing, and the popup shows full hearts
    savePlayerVisitCharaInfo();
    transaction.commit();
}

// Characters give presents to a player whom they love enough. These are the ones that this character can give now.
std::vector<PresentEntity> RoomService::getGivePresentList(int charaId) const {
    const int love = game()->getPlayerCharaInfo(charaId).love_rate;
    // hasFileOf(): a present whose picture is missing needs a newer version of the app.
    auto presents = rowsWhere<PresentEntity>([=](const PresentEntity& present) {
        return present.chara_id == charaId && present.love_rate <= love && game()->hasFileOf(present);
    });
    for (const PlayerPresentEntity& received : allRows<PlayerPresentEntity>())
        std::erase_if(presents, [&](const PresentEntity& present) { return present.id == received.present_id; });
    std::ranges::stable_sort(presents, {}, &PresentEntity::love_rate);
    return presents;
}

// When the player enters the room, these visitors give their presents.
std::vector<RoomService::Giver> RoomService::getVisitorsWithPresents(int roomId) const {
    std::vector<Giver> givers;
    const std::int64_t now = getNow();
    for (const CharaDTO& chara : game()->_playerCharaList) {
        auto visit = std::ranges::find_if(_plan.getSlots(), [&](const VisitCharaDTO& candidate) {
            const bool isThisChara = !candidate.isSubChara() && candidate.charaId == chara.id;
            return isThisChara && candidate.room_id == roomId && candidate.isInStay(now);
        });
        if (visit == _plan.getSlots().end()) continue;
        const std::vector<PresentEntity> presents = getGivePresentList(chara.id);
        if (!presents.empty()) givers.push_back({*visit, presents});
    }
    return givers;
}

void RoomService::saveRecievedPresent(const PresentEntity& present) {
    PlayerDAO<PlayerPresentEntity>::getInstance()->addRecord({0, present.chara_id, present.id});
    CommonService::sendEvent("present-" + std::to_string(present.chara_id), std::to_string(present.id));
}

// ---- Sending visitors away: their visit costs and brings nothing, and is not told of later ----

void RoomService::kickOutChara(const VisitCharaDTO& visit) {
    const bool wasHere = _plan.sendAway(visit, getNow());
    if (wasHere) savePlayerVisitCharaInfo();
}

std::string RoomService::getKickOutVoice(int subCharaId) const {
    return rowOrBlank<SubCharaEntity>(subCharaId).voice_kick_out;
}

// Sub characters come uninvited, and steal money when they leave. The player is rewarded for sending one away before.
std::int64_t RoomService::kickOutSubChara(const VisitCharaDTO& visit) {
    if (!visit.isSubChara()) return 0;
    const bool wasHere = _plan.sendAway(visit, getNow());
    if (!wasHere) return 0;
    const std::int64_t reward = rowOrBlank<SubCharaEntity>(visit.sub_chara_id).reward_money;
    // With more money, the player can afford more visits. But the room's screen plans these every few seconds anyway.
    game()->increaseYen(reward, /*replanVisits=*/false);
    Transaction transaction;
    game()->savePlayerData();
    savePlayerVisitCharaInfo();
    transaction.commit();
    return reward;
}

// ---- Visitors who are here now ----

bool RoomService::hasVisitCharaInStay(int roomId) const {
    return std::ranges::any_of(_plan.getSlots(), [roomId, now = getNow()](const VisitCharaDTO& visit) {
        return visit.room_id == roomId && !visit.isNotified && visit.isInStay(now);
    });
}

void RoomService::updateVisitCharaNotifiedIfIsStay(int roomId) {
    if (!hasVisitCharaInStay(roomId)) return;
    _plan.markVisitorsSeen(roomId, getNow());
    savePlayerVisitCharaInfo();
}

// Called when the player looks at the room: whoever sees a visitor also gets the visitor's clothes.
void RoomService::addPlayerClothesIfInStay(int roomId) {
    const std::int64_t now = getNow();
    std::set<int> clothes;
    for (const VisitCharaDTO& visit : _plan.getSlots()) {
        const bool isHere = visit.room_id == roomId && visit.isInStay(now);
        if (isHere && !visit.isSubChara()) clothes.insert(visit.master.clothes_id);
    }
    game()->addPlayerClothes(clothes, /*isNew=*/true);
}

bool RoomService::hasNewVisitor(bool ignoresCurrentRoom) const {
    return std::ranges::any_of(_plan.getSlots(), [=, now = getNow()](const VisitCharaDTO& visit) {
        const bool isIgnored = ignoresCurrentRoom && visit.room_id == player().current_room_id;
        return !isIgnored && !visit.isNotified && visit.isInStay(now);
    });
}

// While there is a visitor whom the player has not seen yet, the screen shows a hint.
void RoomService::watchForVisitors(const char* timerName, bool ignoresCurrentRoom) {
    auto check = [this, ignoresCurrentRoom, hadVisitor = false](float) mutable {
        const bool hasVisitor = hasNewVisitor(ignoresCurrentRoom);
        if (hasVisitor == hadVisitor) return;
        hadVisitor = hasVisitor;
        engine::dispatchEvent(GameEvent::charaCameToRoom, hasVisitor);
    };
    constexpr float everySecond = 1;
    engine::schedule(this, timerName, check, everySecond);
}

static constexpr const char* allRoomsTimer = "monitoringVisitChara";
static constexpr const char* otherRoomsTimer = "monitoringOtherRoomVisitChara";
void RoomService::startMonitoringVisitChara() { watchForVisitors(allRoomsTimer, /*ignoresCurrentRoom=*/false); }
void RoomService::stopMonitoringVisitChara() { engine::unschedule(this, allRoomsTimer); }
void RoomService::startMonitoringOtherRoomVisitChara() {
    watchForVisitors(otherRoomsTimer, /*ignoresCurrentRoom=*/true);
}
void RoomService::stopMonitoringOtherRoomVisitChara() { engine::unschedule(this, otherRoomsTimer); }

// ---- Notifications on the phone, for visitors who will arrive while the game is closed ----

// The phone notifies the player at these times: a visitor then brings new clothes.
std::vector<std::int64_t> RoomService::getLocalPushNewCharaInfo(std::int64_t now) const {
    std::vector<std::int64_t> arrivals;
    for (const VisitCharaDTO& visit : _plan.getSlots()) {
        if (visit.isSubChara()) continue;  // sub characters bring no clothes
        const bool ownsClothes = game()->_playerClothesMap.has(visit.master.clothes_id);
        if (visit.isStillToCome(now) && !ownsClothes) arrivals.push_back(visit.visitAt);
    }
    return arrivals;
}

// At these times, the phone warns the player of sub characters, who come uninvited and steal money.
std::map<std::string, std::int64_t> RoomService::getLocalPushSubCharaInfo(std::int64_t now) const {
    std::map<std::string, std::int64_t> arrivals;
    for (const VisitCharaDTO& visit : _plan.getSlots()) {
        if (!visit.isSubChara() || !visit.isStillToCome(now)) continue;
        const auto subChara = rowById<SubCharaEntity>(visit.sub_chara_id);
        if (subChara) arrivals.emplace(subChara->name, visit.visitAt);  // ignores further visits of the sub character
    }
    return arrivals;
}

// ---- Past visits ----

bool RoomService::hasVisitCharaHistoryList(int roomId) const {
    return std::ranges::any_of(_history.rows(), [=](const auto& row) { return row.second.room_id == roomId; });
}

template <class Comment> static std::string chooseComment(int Comment::* column, int id) {
    auto comments = rowsWhere<Comment>([=](const Comment& row) { return row.*column == id; });
    const Comment* chosen = Random::oneOf(comments);
    return chosen ? chosen->comment : "";
}

// In the list of past visits, each visitor makes a remark.
static VisitCharaHistoryDTO toHistoryDto(const PlayerVisitCharaHistoryEntity& visit) {
    const bool isSubChara = visit.sub_chara_id > 0;
    if (isSubChara) {
        const std::string name = rowOrBlank<SubCharaEntity>(visit.sub_chara_id).name;
        return {visit, name, chooseComment(&VisitSubCharaCommentEntity::sub_chara_id, visit.sub_chara_id)};
    }
    const std::string name = rowOrBlank<CharaEntity>(visit.chara_id).name;
    return {visit, name, chooseComment(&VisitCharaCommentEntity::clothes_id, visit.clothes_id)};
}

// For a popup that tells the player who has come to the room, and what they say. The player is told of each visit only
// once, so this also removes the visits from the save.
std::vector<VisitCharaHistoryDTO> RoomService::getVisitCharaHistoryList(int roomId) {
    // The visitors' comments are drawn at random, which must not change the next throws of the die.
    engine::ScopedRandomSequence ownSequence;
    std::vector<VisitCharaHistoryDTO> list;
    std::vector<int> ids;
    for (const auto& [id, visit] : _history.rows()) {
        if (visit.room_id != roomId) continue;
        ids.push_back(id);
        list.push_back(toHistoryDto(visit));
    }
    _history.remove(ids);
    // Older versions of the game have stored more visits.
    const bool isTooLong = list.size() > longestHistory;
    if (isTooLong) list.erase(list.begin(), list.end() - std::ptrdiff_t{longestHistory});
    return list;
}
