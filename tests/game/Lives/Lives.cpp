#include "Lives.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/CompensationService.h"
#include "Utils/PWServerTimeUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/DeviceStart.h"
#include <array>

namespace fs = std::filesystem;

static constexpr std::array troubleNames{"Killed",   "Offline",    "Unanswered", "Late",
                                         "FullDisk", "WrongClock", "Moved",      "Restored"};
static constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

static int numberFrom(const char* variable, int otherwise) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : otherwise;
}

// ---- A life ----

void Lives::live() {
    player().tutorial_phase = TutorialPhase::Finished;
    player().next_login_bonus_earned_at = 0;
    game()->savePlayerData();
    keepAs("born");
    const double birth = engine::deviceTime();
    const bool tells = std::getenv("LIFE") && !std::getenv("LIVES");
    const int from = numberFrom("LIFE", 1), lives = tells ? 1 : numberFrom("LIVES", 20);
    for (int seed = from; seed < from + lives && !HasFailure(); ++seed) {
        engine::shiftDeviceTime(birth - engine::deviceTime());
        goBackTo("born");
        liveOnce(static_cast<unsigned>(seed));
        if (HasFailure()) ADD_FAILURE() << "in life " << seed;
        if (HasFailure() || tells) std::printf("%s", _story.c_str());
    }
}

void Lives::liveOnce(unsigned seed) {
    engine::seedRandom(seed);
    _random.seed(seed);
    _story.clear();
    _phone = first;
    _troubles.clear();
    _past.clear();
    const char* wanted = std::getenv("TROUBLES");
    for (int some = pick(4); some > 0 && !wanted; --some) _troubles.insert(Trouble(pick(troubleNames.size())));
    for (std::size_t i = 0; i < troubleNames.size() && wanted; ++i)
        if (std::string(wanted).find(troubleNames[i]) != std::string::npos) _troubles.insert(Trouble(i));

    launch();
    begin();
    for (int sessions = 5 + pick(15); sessions > 0 && !HasFailure(); --sessions) playSession();
    _troubles.clear();
    for (int sessions = 3; sessions > 0 && !HasFailure(); --sessions) playSession();
    if (HasFailure()) return;
    engine::Driver().background(day);
    launch();
    checkAtLast();
}

void Lives::playSession() {
    stayAway();
    beginTroubles();
    for (int actions = 1 + pick(6); actions > 0 && !HasFailure(); --actions) {
        play();
        checkNow();
        engine::shiftDeviceTime(1 + pick(10 * minute));
    }
    endTroubles();
    if (!HasFailure()) checkNow();
    engine::clearSystemRequests();
}

// Much changes at 4 o'clock, or at midnight in Japan: she likes to come just then.
void Lives::stayAway() {
    constexpr int japanIsAhead = 9 * hour;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const int toMidnight = day - static_cast<int>((now + japanIsAhead) % day),
              toFour = static_cast<int>(common()->getTomorrowRecoverTime() - now);
    const std::array aways{pick(hour), pick(day),     toMidnight, toFour, toFour - 1 - pick(10 * minute),
                           day,        pick(10) * day};
    const int away = std::max(1, oneOf(aways));
    engine::Driver().background(away);
    settle();
    if (chance(0.5)) launch();
    say("---- " + PWUtils::TimeUtil::getJstDate(PWUtils::TimeUtil::getNow()));
}

void Lives::settle() {
    for (int frame = 0; frame < 12; ++frame) engine::step(0);
}

void Lives::launch() {
    GameManager::destroy();
    engine::setWritablePath(_phone);
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(
        [](PWServerTimeUtil::Status status, std::int64_t difference) {
            GameManager::canCallGMI = true;
            common()->onGetServerTime(status == PWServerTimeUtil::Status::Success, difference);
        },
        5);
    settle();
    EXPECT_TRUE(game()->init());
    coins()->finishOpenDeals([] {
        api()->initUserData();
        game()->getCompensationSvc()->checkTotalCompensation();
        common()->recoverVideoCountIfPossible();
    });
    settle();
}

// ---- Troubles ----

void Lives::beginTroubles() {
    for (Trouble trouble : _troubles)
        if (chance(0.5)) _now.insert(trouble);
    _past.insert(_now.begin(), _now.end());
    for (Trouble trouble : _now) say(std::string("trouble: ") + troubleNames[trouble]);
    if (suffers(Moved)) moveToOtherPhone();
    if (suffers(Restored)) damageSave();
    const int ahead = suffers(WrongClock) ? oneOf(std::array{-365 * day, -day, -hour, hour, day, 365 * day}) : 0;
    // "404" leaves undone what is asked.
    setClockAhead(ahead, suffers(Offline) ? "404" : suffers(Unanswered) ? "silent" : suffers(Late) ? "late" : "");
    if (suffers(FullDisk)) _fullDisk.emplace([](Disk::Moment moment) { return moment == Disk::Committed; });
}

void Lives::endTroubles() {
    const bool couldNotStore = suffers(FullDisk);
    _now.clear();
    _fullDisk.reset();
    setClockAhead(0, "");
    if (!couldNotStore) return;
    launch();
    takeErrors();
}

// The servers go by their own clock. The packs would only slow the lives.
void Lives::setClockAhead(int seconds, const std::string& fault) {
    engine::setClockForward(seconds - _clockAhead);
    _clockAhead = seconds;
    server.control("/prd/packs/ = 404\nclock = " + std::to_string(-seconds) + (fault.empty() ? "" : "\n/ = " + fault));
}

bool Lives::attempt(const std::function<void()>& action) {
    if (!suffers(Killed) || suffers(FullDisk) || !chance(0.3)) {
        action();
        settle();
        return true;
    }
    int moments = 0;
    {
        Disk disk([&](Disk::Moment) {
            if (pick(++moments) == 0) keepAs("killed");  // so that each is as likely
            return true;
        });
        action();
        settle();
    }
    if (moments == 0) return true;
    say("killed");
    goBackTo("killed");
    endTroubles();
    launch();
    return false;
}

void Lives::moveToOtherPhone() {
    auto* migration = DataMigrationService::getInstance();
    migration->generateMigrationID([](auto) {});
    settle();
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    _phone = _phone == first ? second : first;
    launch();
    migration->confirmMigrationProgress([](auto) {});  // the phone may have been hers before
    settle();
    migration->migrate(sid, id, [](auto result) { EXPECT_EQ(result, DataMigrationService::Result::Success); });
    settle();
    launch();
    EXPECT_EQ(game()->getSID(), sid);
    engine::Driver().background(1);  // which makes its first backup
}

void Lives::damageSave() {
    GameManager::destroy();
    damage("player");
    launch();
    EXPECT_EQ(takeErrors().size(), 1u) << "it has no backup";
}

// ---- Copies of all that phones and servers have stored ----

void Lives::keepAs(const std::string& copy) const {
    std::error_code changing;  // the server's log
    fs::remove_all(_copies / copy);
    fs::create_directories(_copies);
    fs::copy(first, _copies / copy, fs::copy_options::recursive, changing);
}

void Lives::goBackTo(const std::string& copy) {
    GameManager::destroy();
    settle();
    fs::remove_all(first);
    fs::copy(_copies / copy, first, fs::copy_options::recursive);
}
