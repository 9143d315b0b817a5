#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Lives.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Utils/TimeUtil.h"

namespace {

// At the end of a visit to a room, the player pays yen once, at most what they have, and the visitor likes the player
// more ("affection"). A visitor who is sent away costs and brings nothing, but an uninvited guest leaves a reward.
// Stroking brings affection once in each visit, and each present comes once.
class RoomLives : public Lives {
protected:
    RoomLives() {
        changeRows<RoomParamEntity>(
            "sub_chara_visit_rate = 100, sub_chara_visit_interval = 600, love_rate_max_at_once = 60", "1");
        // Each visit lasts 20 minutes, at 1.44 yen a minute. The game plans it as if a minute cost 1 yen, so a poor
        // player may have less than the visit costs.
        changeRows<VisitCharaEntity>("visit_time_min = 20, visit_time_max = 20, steal_money_rate = 0.024, "
                                     "add_love_rate = 0.26",
                                     "1");
    }

private:
    static constexpr int bench = 1, rug = 3, rockingChair = 6, stage = 108, shortestStay = 300;

    static constexpr int price = 29, affection = 6;  // of each visit
    static constexpr int richInYen = 1'000'000;

    // The player's yen, and the affection of all characters. What visits cost and bring is left out, so that the test
    // always knows both.
    using Worth = std::pair<std::int64_t, int>;
    static Worth worthWithoutVisits() {
        Worth sum{rowById<PlayerEntity>(1)->yen, 0};
        for (const auto& character : allRows<PlayerCharaEntity>()) sum.second += character.love_rate;
        for (const auto& visit : allRows<PlayerVisitCharaHistoryEntity>()) {
            sum.first += visit.yen;
            sum.second -= visit.earnedLoveRate;
        }
        return sum;
    }

    void begin() override {
        // No gifts are left to receive: their yen would upset the sum that the checks compare.
        for (PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) gift.is_received = true;
        game()->savePlayerGiftBoxData();
        player().yen = chance(0.5) ? richInYen : 2000;
        game()->savePlayerData();
        game()->addPlayerRoomInfoList(2);
        furnishings()->purchase({bench, rockingChair, stage, rug});
        for (auto [id, piece] : std::map(furnishings()->getPlayerFurnitureEntityList())) {
            piece.room_id = 1 + id % 2;
            rooms()->putFurniture(piece);
        }
        _worth = worthWithoutVisits();
        _pastWorths = {_worth};
    }

    // `gain`: what the action brings. False: the game was killed, and the save lacks the action.
    bool act(const std::string& line, const Worth& gain, const std::function<void()>& action) {
        log(line);
        noticeRestoredBackup();
        const Worth newWorth{_worth.first + gain.first, _worth.second + gain.second};
        const bool isDone = attempt(action) || worthWithoutVisits() == newWorth;
        if (isDone) {
            _worth = newWorth;
            _pastWorths.insert(_worth);
        }
        return isDone;
    }

    void play() override {
        const int room = 1 + randomBelow(2), choice = randomBelow(10), yen = 1 + randomBelow(500);
        act("looks into room " + std::to_string(room), {}, [=] {
            rooms()->enterRoom(room);
            rooms()->updateVisitPlan();
            rooms()->updateVisitCharaNotifiedIfIsStay(room);
            rooms()->addPlayerClothesIfInStay(room);
            for (const auto& giver : rooms()->getVisitorsWithPresents(room))
                for (const PresentEntity& present : giver.presents) rooms()->saveRecievedPresent(present);
        });
        if (rooms()->isRoomLocked(room)) {
            act("opens it", {}, [=] { rooms()->unlockRoom(room); });
        } else if (choice == 0) {
            act("locks it", {}, [=] { rooms()->lockRoom(room); });
        } else if (choice == 1) {
            act("reads who was here", {}, [=] { rooms()->getVisitCharaHistoryList(room); });
            // Reading deletes the records of the visits, so worthWithoutVisits() no longer knows what to leave out.
            _worth = worthWithoutVisits();
            _pastWorths.insert(_worth);
        } else if (choice < 4) {
            act("travels", {yen, 0}, [=] {
                game()->setIsPreventingSave(true);
                game()->increaseYen(yen, /*replanVisits=*/true);
                game()->setIsPreventingSave(false);
                game()->savePlayerData();
            });
        } else if (const auto visitors = getVisitors(room); !visitors.empty()) {
            meet(randomOf(visitors));
        }
    }

    static std::vector<VisitCharaDTO> getVisitors(int room) {
        std::vector<VisitCharaDTO> visitors;
        for (const auto& piece : furnishings()->getInUsePlayerFurnitureEntityListByRoomId(room))
            for (const VisitCharaDTO& visit : rooms()->getVisitCharaDtoList(piece.id))
                if (visit.isInStay(PWUtils::TimeUtil::getNow())) visitors.push_back(visit);
        return visitors;
    }

    void meet(const VisitCharaDTO& visit) {
        const RoomParamEntity& rules = game()->getRoomParam();
        const int missingAffection = rules.love_rate_max - game()->getPlayerCharaInfo(visit.charaId).love_rate;
        const auto guest = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
        if (visit.isSubChara()) {
            const bool isDone =
                act("throws out " + guest.name, {guest.reward_money, 0}, [=] { rooms()->kickOutSubChara(visit); });
            if (isDone) { EXPECT_FALSE(rooms()->isStillHere(visit)); }
        } else if (visit.isLoveFilled || missingAffection == 0 || chance(0.2)) {
            act("sends one home", {}, [=] { rooms()->kickOutChara(visit); });
        } else {
            const bool isDone = act("strokes one", {0, std::min(rules.stroke_add_love_rate, missingAffection)},
                                    [=] { rooms()->addLoveRateByStroke(visit); });
            for (const VisitCharaDTO& visitor : getVisitors(visit.room_id))
                if (isDone && visitor.id == visit.id) { EXPECT_TRUE(visitor.isLoveFilled); }
        }
    }

    void noticeRestoredBackup() {
        if (hasHappened(Restored) && _pastWorths.contains(worthWithoutVisits())) _worth = worthWithoutVisits();
    }

    void checkAlways() override {
        noticeRestoredBackup();
        EXPECT_EQ(worthWithoutVisits(), _worth);
        const bool isRich = _worth.first >= richInYen;
        // When the last visit ended, by character or, for uninvited guests, by room.
        std::map<std::pair<int, int>, std::int64_t> lastEnds;
        for (const auto& visit : allRows<PlayerVisitCharaHistoryEntity>()) {
            const bool isUninvited = visit.sub_chara_id > 0;
            std::int64_t& lastEnd = lastEnds[{visit.visit_chara_id, isUninvited ? visit.room_id : 0}];
            EXPECT_GT(visit.leaveAt - lastEnd, shortestStay) << "a visit was counted twice";
            lastEnd = visit.leaveAt;
            const auto guest = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
            if (isRich) { EXPECT_EQ(visit.yen, guest.id > 0 ? guest.steal_money : price); }
            EXPECT_EQ(visit.earnedLoveRate, guest.id > 0 ? 0 : affection);
        }
        std::set<int> presents;
        for (const auto& present : allRows<PlayerPresentEntity>())
            EXPECT_TRUE(presents.insert(present.present_id).second) << present.present_id;
    }

    // The yen and affection that the player must have. What visits cost and bring is left out: they come at random.
    Worth _worth;
    std::set<Worth> _pastWorths;
};

}  // namespace

TEST_F(RoomLives, EachVisitCostsAndBringsItsShareOnce) { playLives(); }
