#include "Lives.h"
#include "DataModel/DAO/Saving.h"
#include "SampleWeek.h"
#include "Service/Event/EventRanking.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/CompensationService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/PWServerTimeUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/DeviceStart.h"
#include <array>

namespace fs = std::filesystem;

static constexpr std::array troubleNames{"Killed",     "Offline", "Unanswered", "Late",    "FullDisk",
                                         "WrongClock", "Abroad",  "Moved",      "Restored"};
static constexpr std::array timeZones{"JST-9", "CET-1CEST,M3.5.0,M10.5.0/3", "HST10", "NZST-12"};
static constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

// In a "life", a player does random things in the game for some weeks. Each test plays this many lives. With the
// sanitizers, a life takes ten times as long. The optimised build plays the most, as it is only tested before a change
// lands.
#ifdef __SANITIZE_ADDRESS__
static constexpr int usualLives = 3;
#elif defined NDEBUG
static constexpr int usualLives = 50;
#else
static constexpr int usualLives = 5;
#endif

static int environmentNumber(const char* variable, int fallback) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : fallback;
}

// ---- A life ----

void Lives::playLives() {
    player().tutorial_phase = TutorialPhase::Finished;
    player().next_login_bonus_earned_at = 0;
    game()->savePlayerData();
    _userId = rowOrBlank<PlayerPurchaseEntity>(1).user_id;
    saveCopy("born");
    const double birth = engine::deviceTime();
    const bool isSingleLife = std::getenv("LIFE") && !std::getenv("LIVES");
    const int firstLife = environmentNumber("LIFE", 1);
    const int lives = isSingleLife ? 1 : environmentNumber("LIVES", usualLives);
    for (int seed = firstLife; seed < firstLife + lives && !HasFailure(); ++seed) {
        engine::holdDeviceTime(birth);
        restoreCopy("born");
        playLife(static_cast<unsigned>(seed));
        if (HasFailure()) ADD_FAILURE() << "in life " << seed;
        if (HasFailure() || isSingleLife) std::printf("%s", _story.c_str());
    }
}

void Lives::playLife(unsigned seed) {
    engine::seedRandom(seed);
    _random.seed(seed);
    _story.clear();
    _homeTimeZone = chance(0.8) ? timeZones.front() : randomOf(timeZones);
    _phone = first;
    _possibleTroubles.clear();
    _pastTroubles.clear();
    const int troubles = randomBelow(4);
    if (const char* wanted = std::getenv("TROUBLES")) {
        for (std::size_t i = 0; i < troubleNames.size(); ++i)
            if (std::string(wanted).find(troubleNames[i]) != std::string::npos) _possibleTroubles.insert(Trouble(i));
    } else {
        for (int i = 0; i < troubles; ++i) _possibleTroubles.insert(Trouble(randomBelow(troubleNames.size())));
    }

    endTroubles();
    launch();
    begin();
    for (int sessions = 5 + randomBelow(15); sessions > 0 && !HasFailure(); --sessions) playSession();
    // Nothing goes wrong in the last sessions: the player then gets what lost answers or a full disk have held back.
    _possibleTroubles.clear();
    for (int sessions = 3; sessions > 0 && !HasFailure(); --sessions) playSession();
    if (HasFailure()) return;
    engine::enterBackground();
    engine::shiftDeviceTime(day);
    launch();
    checkAtEnd();
}

void Lives::playSession() {
    leaveApp();
    beginTroubles();
    returnToApp();
    const auto failEachWrite = [](Disk::Moment moment) { return moment == Disk::Committed; };
    if (isHappening(FullDisk)) _fullDisk.emplace(failEachWrite);
    for (int actions = 1 + randomBelow(6); actions > 0 && !HasFailure(); --actions) {
        play();
        if (db::hasSavingStopped()) break;  // the game shows an error, after which it can only be restarted
        check();
        engine::step(static_cast<float>(1 + randomBelow(10 * minute)));
        awaitAnswers();
    }
    endTroubles();
    if (!HasFailure()) check();
    engine::clearSystemRequests();
}

void Lives::check() {
    Transaction transaction;  // saves time: opens the database once for all checks
    checkAlways();
    transaction.commit();
}

// The player stays away for minutes up to a month, and often returns when faults are most likely: at 4 o'clock, when a
// new day begins, or at midnight in Japan, when events open and close.
void Lives::leaveApp() {
    constexpr int japanIsAhead = 9 * hour;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const int toMidnight = day - static_cast<int>((now + japanIsAhead) % day);
    const int toNewDay = static_cast<int>(common()->getTomorrowRecoverTime() - now);
    const std::array absences{randomBelow(hour),
                              randomBelow(day),
                              toMidnight,
                              toNewDay,
                              toNewDay - 1 - randomBelow(10 * minute),
                              day,
                              (1 << randomBelow(6)) * day};
    engine::enterBackground();
    engine::shiftDeviceTime(std::max(1, randomOf(absences)));
    log("---- " + PWUtils::TimeUtil::getJstDate(PWUtils::TimeUtil::getNow()));
}

void Lives::returnToApp() {
    const bool opensOldPhone = isHappening(Moved) && chance(0.5);
    if (opensOldPhone) openGameOnOtherPhone();
    const bool hasGameEnded = opensOldPhone || chance(0.5);
    if (hasGameEnded) {
        attempt([this] { launch(); });
        return;
    }
    engine::enterForeground();
    awaitAnswers();
    api()->resume({});  // as each screen does
    awaitAnswers();
    if (common()->isRestartDue()) attempt([this] { launch(); });
}

void Lives::awaitAnswers() {
    for (int frame = 0; frame < 12; ++frame) engine::step(0);
}

void Lives::closeGame() {
    _save.reset();
    GameManager::destroy();
}

void Lives::launch() {
    GameManager::destroy();
    const bool willReadAnotherSave = _phone != engine::writablePath() || fs::exists(_phone + "moved.db");
    if (willReadAnotherSave) _save.reset();
    engine::setWritablePath(_phone);
    engine::startFrameLoop();
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(
        [](PWServerTimeUtil::Status status, std::int64_t difference) {
            GameManager::canCallGMI = true;
            common()->onGetServerTime(status == PWServerTimeUtil::Status::Success, difference);
        },
        5);
    awaitAnswers();
    if (!_save) _save.emplace();
    EXPECT_TRUE(game()->init());
    changeMasterData();
    auto beginOnce = [hasBegun = std::make_shared<bool>()] {
        if (*hasBegun) return;
        *hasBegun = true;
        api()->initUserData();
        game()->getCompensationSvc()->checkTotalCompensation();
        common()->recoverVideoCountIfPossible();
    };
    coins()->finishPendingDeals([beginOnce](Outcome outcome) {
        if (outcome == Outcome::Done) beginOnce();
    });
    awaitAnswers();
    // Without an answer, the game begins all the same, as the real logo screen only waits some seconds for it.
    beginOnce();
    awaitAnswers();
}

// ---- Troubles ----

void Lives::beginTroubles() {
    for (Trouble trouble : _possibleTroubles)
        if (chance(0.5)) _presentTroubles.insert(trouble);
    _pastTroubles.insert(_presentTroubles.begin(), _presentTroubles.end());
    for (Trouble trouble : _presentTroubles) log(std::string("trouble: ") + troubleNames[trouble]);
    if (isHappening(Moved)) {
        takeGifts();
        moveToOtherPhone();
    }
    if (isHappening(Abroad)) setTimeZone(randomOf(timeZones));
    if (isHappening(WrongClock)) setClockAhead(randomOf(std::array{-365 * day, -day, -hour, hour, day, 365 * day}));
    // The fault lasts for the whole session, or only for the next requests.
    const std::string requests = chance(0.5) ? "" : " " + std::to_string(1 + randomBelow(8));
    if (isHappening(Offline))
        setServerFault("404" + requests);
    else if (isHappening(Unanswered))
        setServerFault("silent" + requests);
    else if (isHappening(Late))
        setServerFault("late" + requests);
    else
        setServerFault("");
}

void Lives::endTroubles() {
    const auto ended = std::exchange(_presentTroubles, {});
    _fullDisk.reset();
    setTimeZone(_homeTimeZone);
    setClockAhead(0);
    setServerFault("");
    if (ended.contains(FullDisk)) {
        launch();
        takeErrors();
    }
    if (ended.contains(Restored)) damageSave();
}

void Lives::setClockAhead(int seconds) {
    engine::setClockForward(seconds - _clockAhead);
    _clockAhead = seconds;
}

// "": the server works well.
void Lives::setServerFault(const std::string& fault) {
    std::string lines = "clock = " + std::to_string(-_clockAhead);  // relative to the phone's wrong clock
    lines += "\n/prd/packs/ = 404";                                 // no resource packs, to save time
    lines += "\n/api/nst = well";                                   // the game does not start without it
    if (chance(0.5)) lines += "\n/api/gtu = well";                  // without the count of coins, nobody can pay
    if (!fault.empty()) lines += "\n/ = " + fault;
    server.writeControlFile(lines);
}

server::Player Lives::playerAtServer() const { return *server::Players(server.state, "").find(_userId); }

bool Lives::attempt(const std::function<void()>& action) {
    const bool isKilled = isHappening(Killed) && !isHappening(FullDisk) && chance(0.3);
    if (!isKilled) {
        action();
        awaitAnswers();
        return !db::hasSavingStopped();
    }
    // The action runs to its end. Then all files go back to a moment at which it wrote to the disk, as if the game had
    // been killed there.
    int moments = 0;
    {
        Disk disk([&](Disk::Moment) {
            ++moments;
            // Replaces the copy of an earlier moment. In the end, each moment is equally likely.
            if (randomBelow(moments) == 0) saveCopy("killed");
            return true;
        });
        action();
        awaitAnswers();
    }
    if (moments == 0) return true;  // the action never wrote to the disk, so a kill would have changed nothing
    log("killed");
    restoreCopy("killed");
    endTroubles();
    launch();
    return false;
}

// The game moves to another phone only when the gift box is empty.
void Lives::takeGifts() {
    engine::enterForeground();
    awaitAnswers();
    auto* box = game()->getGiftBoxSvc();
    for (int times = 0; times < 2; ++times) {  // event items from the box may earn further gifts
        box->receiveAllItem(box->getGiftDTOList(), 0);
        awaitAnswers();
    }
    EXPECT_TRUE(box->isAllReceived());
}

void Lives::moveToOtherPhone() {
    engine::enterForeground();
    awaitAnswers();
    EventRanking::saveRankingAccount([] {});
    awaitAnswers();
    auto* migration = DataMigrationService::getInstance();
    migration->generateMigrationID([](auto) {});
    awaitAnswers();
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    _phone = otherPhone();
    launch();
    migration->confirmMigrationProgress([](auto) {});  // finishes an earlier move from this phone
    awaitAnswers();
    migration->migrate(sid, id, [](auto result) { EXPECT_EQ(result, DataMigrationService::Result::Success); });
    awaitAnswers();
    launch();
    EXPECT_EQ(game()->getSID(), sid);
    engine::enterBackground();  // makes the first backup on this phone
}

void Lives::openGameOnOtherPhone() {
    const std::string phone = _phone;
    _phone = otherPhone();
    launch();
    _phone = phone;
}

void Lives::damageSave() {
    closeGame();
    damage("player");
    launch();
    EXPECT_EQ(takeErrors().size(), 1u) << "it has no backup";
}

// ---- Copies of all that the phones and the servers have stored ----

void Lives::saveCopy(const std::string& name) {
    fs::remove_all(_copies / name);
    server.copyBetweenRequests(first, _copies / name);
}

void Lives::restoreCopy(const std::string& name) {
    closeGame();
    awaitAnswers();
    fs::remove_all(first);
    fs::copy(_copies / name, first, fs::copy_options::recursive);
}
