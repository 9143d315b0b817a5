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

// A visit takes money and brings love, both once, when it is over, and never takes more than there is. Who is sent away
// before does neither, and an uninvited guest then leaves a reward. Stroking brings love once a stay, and each present
// comes once.
class RoomLives : public Lives {
protected:
    RoomLives() {
        change<RoomParamEntity>(
            "sub_chara_visit_rate = 100, sub_chara_visit_interval = 600, love_rate_max_at_once = 60", "1");
        // A minute costs 1.44 yen. A visit is planned as if it were 1, so a poor player may have less than the price.
        change<VisitCharaEntity>("visit_time_min = 20, visit_time_max = 20, steal_money_rate = 0.024, "
                                 "add_love_rate = 0.26",
                                 "1");
    }

private:
    static constexpr int bench = 1, rug = 3, rockingChair = 6, stage = 108, shortestStay = 300;

    static constexpr int price = 29, love = 6;  // of each visit
    static constexpr int richInYen = 1'000'000;

    // Her money and all the love, as if no visit had taken or brought any: only she herself changes these.
    using Worth = std::pair<std::int64_t, int>;
    static Worth worth() {
        Worth sum{rowById<PlayerEntity>(1)->yen, 0};
        for (const auto& traveller : allRows<PlayerCharaEntity>()) sum.second += traveller.love_rate;
        for (const auto& visit : allRows<PlayerVisitCharaHistoryEntity>()) {
            sum.first += visit.yen;
            sum.second -= visit.earnedLoveRate;
        }
        return sum;
    }

    void begin() override {
        // The gifts of the start would come in between.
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
        _lived = {_worth = worth()};
    }

    // Does what brings her just this. Returns whether it has: a game that was killed may have forgotten all of it.
    bool act(const std::string& line, const Worth& gain, const std::function<void()>& action) {
        say(line);
        noticeBackup();
        const Worth changed{_worth.first + gain.first, _worth.second + gain.second};
        const bool isDone = attempt(action) || worth() == changed;
        if (isDone) _lived.insert(_worth = changed);
        return isDone;
    }

    void play() override {
        const int room = 1 + pick(2), what = pick(10), yen = 1 + pick(500);
        act("looks into room " + std::to_string(room), {}, [=] {
            rooms()->enterRoom(room);
            rooms()->updateVisitPlan();
            rooms()->updateVisitCharaNotifiedIfIsStay(room);
            rooms()->addPlayerClothesIfInStay(room);
            for (const auto& giver : rooms()->getGivePresentListOfRoom(room))
                for (const PresentEntity& present : giver.presents) rooms()->saveRecievedPresent(present);
        });
        if (rooms()->isRoomLocked(room)) {
            act("opens it", {}, [=] { rooms()->unlockRoom(room); });
        } else if (what == 0) {
            act("locks it", {}, [=] { rooms()->lockRoom(room); });
        } else if (what == 1) {
            act("reads who was here", {}, [=] { rooms()->getVisitCharaHistoryList(room); });
            _lived.insert(_worth = worth());
        } else if (what < 4) {
            act("travels", {yen, 0}, [=] {
                game()->setIsPreventingSave(true);
                game()->increaseYen(yen, true);
                game()->setIsPreventingSave(false);
                game()->savePlayerData();
            });
        } else if (const auto visitors = getVisitors(room); !visitors.empty()) {
            meet(oneOf(visitors));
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
        const int missing = rules.love_rate_max - game()->getPlayerCharaInfo(visit.charaId).love_rate;
        const auto guest = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
        if (visit.isSubChara()) {
            const bool isPaid =
                act("throws out " + guest.name, {guest.reward_money, 0}, [=] { rooms()->kickOutSubChara(visit); });
            EXPECT_FALSE(isPaid && rooms()->isStillHere(visit));
        } else if (visit.isLoveFilled || missing == 0 || chance(0.2)) {
            act("sends one home", {}, [=] { rooms()->kickOutChara(visit); });
        } else {
            const bool isLoved = act("strokes one", {0, std::min(rules.stroke_add_love_rate, missing)},
                                     [=] { rooms()->addLoveRateByStroke(visit); });
            for (const VisitCharaDTO& other : getVisitors(visit.room_id))
                EXPECT_TRUE(!isLoved || other.id != visit.id || other.isLoveFilled);
        }
    }

    // She may be back at an earlier moment.
    void noticeBackup() {
        if (hasSuffered(Restored) && _lived.contains(worth())) _worth = worth();
    }

    void checkNow() override {
        noticeBackup();
        EXPECT_EQ(worth(), _worth);
        const bool isRich = _worth.first >= richInYen;
        std::map<std::pair<int, int>, std::int64_t> lastPaid;  // for each traveller, and for the guests of each room
        for (const auto& visit : allRows<PlayerVisitCharaHistoryEntity>()) {
            auto& last = lastPaid[{visit.visit_chara_id, visit.sub_chara_id > 0 ? visit.room_id : 0}];
            EXPECT_GT(visit.leaveAt - std::exchange(last, visit.leaveAt), shortestStay) << "somebody was paid twice";
            const auto guest = rowOrBlank<SubCharaEntity>(visit.sub_chara_id);
            if (isRich) { EXPECT_EQ(visit.yen, guest.id > 0 ? guest.steal_money : price); }
            EXPECT_EQ(visit.earnedLoveRate, guest.id > 0 ? 0 : love);
        }
        std::set<int> presents;
        for (const auto& present : allRows<PlayerPresentEntity>())
            EXPECT_TRUE(presents.insert(present.present_id).second) << present.present_id;
    }

    Worth _worth;
    std::set<Worth> _lived;
};

}  // namespace

TEST_F(RoomLives, EachVisitIsPaidForOnce) { live(); }
