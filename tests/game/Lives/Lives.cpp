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

// The optimised build plays most of them, since it runs only when a change is done. Under the sanitizers each takes ten
// times as long.
#ifdef __SANITIZE_ADDRESS__
static constexpr int usualLives = 3;
#elif defined NDEBUG
static constexpr int usualLives = 50;
#else
static constexpr int usualLives = 5;
#endif

static int numberFrom(const char* variable, int otherwise) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : otherwise;
}

// ---- A life ----

void Lives::live() {
    player().tutorial_phase = TutorialPhase::Finished;
    player().next_login_bonus_earned_at = 0;
    game()->savePlayerData();
    _userId = rowOrBlank<PlayerPurchaseEntity>(1).user_id;
    keepAs("born");
    const double birth = engine::deviceTime();
    const bool tells = std::getenv("LIFE") && !std::getenv("LIVES");
    const int from = numberFrom("LIFE", 1), lives = tells ? 1 : numberFrom("LIVES", usualLives);
    for (int seed = from; seed < from + lives && !HasFailure(); ++seed) {
        engine::holdDeviceTime(birth);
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
    _home = chance(0.8) ? timeZones.front() : oneOf(timeZones);
    _phone = first;
    _troubles.clear();
    _past.clear();
    const char* wanted = std::getenv("TROUBLES");
    for (int some = pick(4); some > 0 && !wanted; --some) _troubles.insert(Trouble(pick(troubleNames.size())));
    for (std::size_t i = 0; i < troubleNames.size() && wanted; ++i)
        if (std::string(wanted).find(troubleNames[i]) != std::string::npos) _troubles.insert(Trouble(i));

    endTroubles();
    launch();
    begin();
    for (int sessions = 5 + pick(15); sessions > 0 && !HasFailure(); --sessions) playSession();
    _troubles.clear();
    for (int sessions = 3; sessions > 0 && !HasFailure(); --sessions) playSession();
    if (HasFailure()) return;
    engine::enterBackground();
    engine::shiftDeviceTime(day);
    launch();
    checkAtLast();
}

void Lives::playSession() {
    stayAway();
    beginTroubles();
    comeBack();
    if (suffers(FullDisk)) _fullDisk.emplace([](Disk::Moment moment) { return moment == Disk::Committed; });
    for (int actions = 1 + pick(6); actions > 0 && !HasFailure(); --actions) {
        play();
        if (!db::isSaving()) break;  // an error popup covers the game
        check();
        engine::step(static_cast<float>(1 + pick(10 * minute)));
        settle();
    }
    endTroubles();
    if (!HasFailure()) check();
    engine::clearSystemRequests();
}

void Lives::check() {
    Transaction together;  // opens the file once for all that is looked at
    checkNow();
    together.commit();
}

// Much changes at 4 o'clock, or at midnight in Japan: she likes to come just then.
void Lives::stayAway() {
    constexpr int japanIsAhead = 9 * hour;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const int toMidnight = day - static_cast<int>((now + japanIsAhead) % day),
              toFour = static_cast<int>(common()->getTomorrowRecoverTime() - now);
    const std::array aways{pick(hour), pick(day),           toMidnight, toFour, toFour - 1 - pick(10 * minute),
                           day,        (1 << pick(6)) * day};
    engine::enterBackground();
    engine::shiftDeviceTime(std::max(1, oneOf(aways)));
    say("---- " + PWUtils::TimeUtil::getJstDate(PWUtils::TimeUtil::getNow()));
}

// The phone may have ended the game meanwhile. Who has moved may look at the old one first.
void Lives::comeBack() {
    const bool looksBack = suffers(Moved) && chance(0.5);
    if (looksBack) lookAtOtherPhone();
    if (looksBack || chance(0.5)) return void(attempt([this] { launch(); }));
    engine::enterForeground();
    settle();
    api()->resume({});  // as each screen does
    settle();
    if (common()->shouldStartOver()) attempt([this] { launch(); });  // on her way to the next one
}

void Lives::settle() {
    for (int frame = 0; frame < 12; ++frame) engine::step(0);
}

void Lives::end() {
    _save.reset();
    GameManager::destroy();
}

void Lives::launch() {
    GameManager::destroy();
    if (_phone != engine::writablePath() || fs::exists(_phone + "moved.db")) _save.reset();  // another one follows
    engine::setWritablePath(_phone);
    engine::startFrameLoop();
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(
        [](PWServerTimeUtil::Status status, std::int64_t difference) {
            GameManager::canCallGMI = true;
            common()->onGetServerTime(status == PWServerTimeUtil::Status::Success, difference);
        },
        5);
    settle();
    if (!_save) _save.emplace();
    EXPECT_TRUE(game()->init());
    fetchTables();
    auto begin = [isBegun = std::make_shared<bool>()] {
        if (std::exchange(*isBegun, true)) return;
        api()->initUserData();
        game()->getCompensationSvc()->checkTotalCompensation();
        common()->recoverVideoCountIfPossible();
    };
    coins()->finishOpenDeals([begin](Outcome outcome) {
        if (outcome == Outcome::Done) begin();
    });
    settle();
    begin();  // the logo does not wait for ever
    settle();
}

// ---- Troubles ----

void Lives::beginTroubles() {
    for (Trouble trouble : _troubles)
        if (chance(0.5)) _now.insert(trouble);
    _past.insert(_now.begin(), _now.end());
    for (Trouble trouble : _now) say(std::string("trouble: ") + troubleNames[trouble]);
    if (suffers(Moved)) {
        takeGifts();
        moveToOtherPhone();
    }
    if (suffers(Abroad)) goToTimeZone(oneOf(timeZones));
    if (suffers(WrongClock)) setClockAhead(oneOf(std::array{-365 * day, -day, -hour, hour, day, 365 * day}));
    // "404" leaves undone what is asked. It may end while she plays.
    const std::string requests = chance(0.5) ? "" : " " + std::to_string(1 + pick(8));
    if (suffers(Offline) || suffers(Unanswered) || suffers(Late))
        askServersFor((suffers(Offline) ? "404" : suffers(Unanswered) ? "silent" : "late") + requests);
    else
        askServersFor("");
}

void Lives::endTroubles() {
    const auto ended = std::exchange(_now, {});
    _fullDisk.reset();
    goToTimeZone(_home);
    setClockAhead(0);
    askServersFor("");
    if (ended.contains(FullDisk)) {
        launch();
        takeErrors();
    }
    if (ended.contains(Restored)) damageSave();
}

void Lives::setClockAhead(int seconds) { engine::setClockForward(seconds - std::exchange(_clockAhead, seconds)); }

// The servers keep the right time and always tell it, as the game does not start without. In half of the sessions they
// also always tell the player's coins, without which she cannot pay. Packs are off, to save time.
void Lives::askServersFor(const std::string& fault) {
    std::string lines = "clock = " + std::to_string(-_clockAhead) + "\n/prd/packs/ = 404\n/api/nst = well";
    if (chance(0.5)) lines += "\n/api/gtu = well";
    server.control(lines + (fault.empty() ? "" : "\n/ = " + fault));
}

server::Player Lives::atServer() const { return *server::Players(server.state, "").find(_userId); }

bool Lives::attempt(const std::function<void()>& action) {
    if (!suffers(Killed) || suffers(FullDisk) || !chance(0.3)) {
        action();
        settle();
        return db::isSaving();
    }
    int moments = 0;
    {
        Disk disk([&](Disk::Moment) {
            if (pick(++moments) == 0) keepAs("killed");  // every moment is equally likely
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

// The game only moves to another phone when the gift box is empty.
void Lives::takeGifts() {
    engine::enterForeground();
    settle();
    auto* box = game()->getGiftBoxSvc();
    for (int times = 0; times < 2; ++times) {  // event items earn further gifts
        box->receiveAllItem(box->getGiftDTOList(), 0);
        settle();
    }
    EXPECT_TRUE(box->isAllReceived());
}

void Lives::moveToOtherPhone() {
    engine::enterForeground();
    settle();
    EventRanking::saveAccount([] {});
    settle();
    auto* migration = DataMigrationService::getInstance();
    migration->generateMigrationID([](auto) {});
    settle();
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    _phone = otherPhone();
    launch();
    migration->confirmMigrationProgress([](auto) {});  // the phone may have been hers before
    settle();
    migration->migrate(sid, id, [](auto result) { EXPECT_EQ(result, DataMigrationService::Result::Success); });
    settle();
    launch();
    EXPECT_EQ(game()->getSID(), sid);
    engine::enterBackground();  // which makes its first backup
}

void Lives::lookAtOtherPhone() {
    const std::string phone = std::exchange(_phone, otherPhone());
    launch();
    _phone = phone;
}

void Lives::damageSave() {
    end();
    damage("player");
    launch();
    EXPECT_EQ(takeErrors().size(), 1u) << "it has no backup";
}

// ---- Copies of all that phones and servers have stored ----

void Lives::keepAs(const std::string& copy) const {
    std::error_code ignored;  // the server's log may change meanwhile
    fs::remove_all(_copies / copy);
    fs::create_directories(_copies);
    fs::copy(first, _copies / copy, fs::copy_options::recursive, ignored);
}

void Lives::goBackTo(const std::string& copy) {
    end();
    settle();
    fs::remove_all(first);
    fs::copy(_copies / copy, first, fs::copy_options::recursive);
}
