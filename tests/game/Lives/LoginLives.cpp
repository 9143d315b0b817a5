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

// A day begins at 4 o'clock. On each day of play, the first change of screens brings the next item of the login bonus,
// and a change of the time zone none. Each extra bonus comes once, and so do the clothes of each collaboration.
class LoginLives : public Lives {
    static constexpr int hour = 3600, usualClothes = 1;

    static LoginBonusService* bonuses() { return game()->getLoginBonusSvc(); }

    void play() override {
        const bool startsAtTitle = chance(0.3);
        if (startsAtTitle && !attempt([this] { passTitle(); })) return;
        if (chance(0.2)) game()->getAlbumSvc()->wearClothes(CharaType::First, usualClothes);
        common()->onExecSceneTransition();
        if (bonuses()->canGetBonus()) {
            common()->sendLogsInLoginBonusScene();
            log("gets the bonus");
            if (!attempt([] { bonuses()->updateLoginStatus(); })) return;
        }
        if (!attempt([] { bonuses()->getExtraLoginBonusList(); })) return;
        checkToday();
    }

    // The title screen dresses the party for a collaboration, but only once: later, the player's choice stays.
    void passTitle() {
        if (!collaboration()->isInCollaborationTerm()) return;
        const int oldClothes = sugoroku()->getSelectedClothesId(CharaType::First);
        const std::size_t oldCount = game()->_playerClothesMap.rows().size();
        collaboration()->cachePlayerCollaboInfo();
        collaboration()->addCollaboClothesAndChangeCharaClothes();
        const bool isDressed = oldClothes != sugoroku()->getSelectedClothesId(CharaType::First);
        if (isDressed) log("plays a role");
        const bool hasNewClothes = oldCount < game()->_playerClothesMap.rows().size();
        EXPECT_EQ(isDressed, hasNewClothes);
    }

    static std::vector<PlayerGiftBoxEntity> dailyGifts() {
        std::vector<PlayerGiftBoxEntity> daily;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::LoginBonus)) daily.push_back(gift);
        return daily;
    }
    static long countGifts(const ExtraLoginBonusEntity& extra) {
        return std::ranges::count(game()->_playerGiftBoxList, extra.item_desc, &PlayerGiftBoxEntity::message);
    }

    static int dayOf(std::int64_t time) { return PWUtils::TimeUtil::localTime(time - 4 * hour).tm_yday; }

    void checkToday() {
        const std::int64_t now = PWUtils::TimeUtil::getNow(), last = dailyGifts().back().created_at;
        const bool isSeriesOver = dailyGifts().size() >= allRows<LoginBonusEntity>().size();
        if (!isSeriesOver) {
            EXPECT_LE(now - last, 25 * hour);  // a day on which the clocks are set back has 25 hours
            EXPECT_TRUE(hasHappened(Abroad) || dayOf(now) == dayOf(last));
        }
        for (const auto& extra : openRows<ExtraLoginBonusEntity>()) EXPECT_EQ(countGifts(extra), 1) << extra.id;
    }

    void checkAlways() override {
        const auto given = dailyGifts();
        const auto series = allRows<LoginBonusEntity>();
        ASSERT_LE(given.size(), series.size());
        for (std::size_t day = 0; day < given.size(); ++day) {
            EXPECT_EQ(given[day].type, series[day].item_type) << day;
            EXPECT_EQ(std::max(given[day].param_1, given[day].amount), series[day].param) << day;
            if (day >= 2) { EXPECT_GE(given[day].created_at - given[day - 2].created_at, 23 * hour) << day; }
            if (day == 0 || hasHappened(Abroad)) continue;
            EXPECT_NE(dayOf(given[day].created_at), dayOf(given[day - 1].created_at)) << day;
        }
        for (const auto& extra : allRows<ExtraLoginBonusEntity>()) EXPECT_LE(countGifts(extra), 1) << extra.id;
    }
};

}  // namespace

TEST_F(LoginLives, EachDayBringsTheNextItemOfTheLoginBonus) {
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteBySentence("1", {});
    changeRows<ExtraLoginBonusEntity>("unlock_dow = '日'", "id = 1");
    // A short series, so that the player also plays after its end.
    SqliteDAOTmpl<LoginBonusEntity>::getInstance()->deleteBySentence("login_bonus_id > 2", {});
    playLives();
}
