#include "DataModel/Login/ExtraLoginBonusEntity.h"
#include "DataModel/Login/LoginBonusEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Lives.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Game/CommonService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/OpenRows.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/TimeUtil.h"

namespace {

// Each day from 4 o'clock, the player's next step brings the next item of the series. Days on which she stays away
// bring none, and no time zone brings more. Extra bonuses come once each, and so do the roles of a collaboration.
class LoginLives : public Lives {
    static constexpr int hour = 3600, usualClothes = 1;

    static LoginBonusService* bonuses() { return game()->getLoginBonusSvc(); }

    void play() override {
        if (chance(0.3) && !attempt([this] { passTitle(); })) return;
        if (chance(0.2)) game()->getAlbumSvc()->wearClothes(CharaType::First, usualClothes);
        common()->onExecSceneTransition();
        if (bonuses()->canGetBonus()) {
            common()->sendLogsInLoginBonusScene();
            say("gets the bonus");
            if (!attempt([] { bonuses()->updateLoginStatus(); })) return;
        }
        if (!attempt([] { bonuses()->getExtraLoginBonusList(); })) return;
        checkToday();
    }

    // The party dresses up when its roles come. After that, it wears what the player chooses.
    void passTitle() {
        auto* roles = collaboration();
        if (!roles->isInCollaborationTerm()) return;
        const int worn = sugoroku()->getSelectedClothesId(CharaType::First);
        const std::size_t clothes = game()->_playerClothesMap.rows().size();
        roles->cachePlayerCollaboInfo();
        roles->addCollaboClothesAndChangeCharaClothes();
        const bool isDressed = worn != sugoroku()->getSelectedClothesId(CharaType::First);
        if (isDressed) say("plays a role");
        EXPECT_EQ(isDressed, clothes < game()->_playerClothesMap.rows().size());
    }

    static std::vector<PlayerGiftBoxEntity> dailyGifts() {
        std::vector<PlayerGiftBoxEntity> daily;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::LoginBonus)) daily.push_back(gift);
        return daily;
    }
    static long countOf(const ExtraLoginBonusEntity& extra) {
        return std::ranges::count(game()->_playerGiftBoxList, extra.item_desc, &PlayerGiftBoxEntity::message);
    }

    static int dayOf(std::int64_t time) { return PWUtils::TimeUtil::localTime(time - 4 * hour).tm_yday; }

    void checkToday() {
        const std::int64_t now = PWUtils::TimeUtil::getNow(), last = dailyGifts().back().created_at;
        if (dailyGifts().size() < allRows<LoginBonusEntity>().size()) {
            EXPECT_LE(now - last, 25 * hour);
            EXPECT_TRUE(hasSuffered(Abroad) || dayOf(now) == dayOf(last));
        }
        for (const auto& extra : openRows<ExtraLoginBonusEntity>()) EXPECT_EQ(countOf(extra), 1) << extra.id;
    }

    void checkNow() override {
        const auto given = dailyGifts();
        const auto series = allRows<LoginBonusEntity>();
        ASSERT_LE(given.size(), series.size());
        for (std::size_t day = 0; day < given.size(); ++day) {
            EXPECT_EQ(given[day].type, series[day].item_type) << day;
            EXPECT_EQ(std::max(given[day].param_1, given[day].amount), series[day].param) << day;
            EXPECT_TRUE(day < 2 || given[day].created_at - given[day - 2].created_at >= 23 * hour) << day;
            if (day == 0 || hasSuffered(Abroad)) continue;
            EXPECT_NE(dayOf(given[day].created_at), dayOf(given[day - 1].created_at)) << day;
        }
        for (const auto& extra : allRows<ExtraLoginBonusEntity>()) EXPECT_LE(countOf(extra), 1) << extra.id;
    }
};

}  // namespace

TEST_F(LoginLives, EachDayBringsTheNextItem) {
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteBySentence("1", {});
    change<ExtraLoginBonusEntity>("unlock_dow = '日'", "id = 1");
    SqliteDAOTmpl<LoginBonusEntity>::getInstance()->deleteBySentence("login_bonus_id > 2", {});  // and then none
    live();
}
