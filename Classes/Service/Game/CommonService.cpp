#include "Service/Game/CommonService.h"
#include "ApiCenter.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerItemLogEntity.h"
#include "GameEvents.h"
#include "Native/AdNativeBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Native/NotificationNativeBridge.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Casino/SlotLotteryService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/OpenRows.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Story/TutorialService.h"
#include "Settings.h"
#include "Utils/MasterDataArchive.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "Utils/Util.h"
#include "engine/base/Clock.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/io/Json.h"
#include "server/FieldNames.h"

using namespace engine;
using PWUtils::TimeUtil::getNow, PWUtils::TimeUtil::localTime;
namespace device = NativeExt::CommonNativeBridge;

// ---- The start of the game, and changes of scene ----

void CommonService::onGetServerTime(bool isKnown, std::int64_t difference) {
    _hasServerTime = isKnown;
    if (!isKnown) return;    // the last known difference stays valid
    _isMaintenance = false;  // a server under maintenance tells no time
    PWUtils::TimeUtil::setDiffTimeFromServer(difference);
    if (GameManager::_isInitialized) game()->backFromTheBackground();
}

bool CommonService::isRestartDue() const {
    const std::int64_t restartAt = player().last_launched_at + game()->getCommonParam().move_to_title_interval;
    return _restartsAtNextSceneChange || restartAt < getNow();
}

// The game's day ends at 4 o'clock on the device, but lasts at least 23 hours. `begin`: when it has begun.
static std::int64_t getEndOfDay(std::int64_t begin) {
    constexpr int startHour = 4;
    // The least time from one day's start to the next. Without it, players could start a new day, with new bonuses,
    // just by changing the phone's time zone.
    constexpr std::int64_t shortestDay = 23 * 3600;  // the length of the day on which summer time starts
    const std::tm now = localTime(getNow());
    const bool endsTomorrow = now.tm_hour >= startHour;
    std::tm next{};
    next.tm_year = now.tm_year;
    next.tm_mon = now.tm_mon;
    next.tm_mday = endsTomorrow ? now.tm_mday + 1 : now.tm_mday;
    next.tm_hour = startHour;
    return std::max(PWUtils::TimeUtil::timeLocal(next), begin + shortestDay);
}

// A time that was stored by a wrong clock could make the player wait for weeks.
static void correctFutureTimes() {
    constexpr std::int64_t minute = 60, hour = 3600;
    const std::int64_t now = getNow();
    const std::int64_t endOfDay = getEndOfDay(now);
    const std::int64_t shareInterval = hour * game()->getCommonParam().share_incentive_interval;
    const std::int64_t casinoVideoInterval = minute * casino()->getCasinoParam().video_reward_interval;
    auto limit = [](std::int64_t& time, std::int64_t latest) { time = std::min(time, latest); };
    limit(player().next_video_count_recover_at, endOfDay);
    limit(player().next_login_bonus_earned_at, endOfDay);
    limit(player().next_share_recover_at, now + shareInterval);
    limit(casino()->playerCasino.next_video_ad_enabled_at, now + casinoVideoInterval);
    limit(player().last_interstitial_ad_displayed_at, now);
    limit(player().last_master_loaded_at, now);
    limit(player().last_launched_at, now);
    limit(player().last_played_at, now);
    dungeon()->correctFutureTimes();
    sugoroku()->updateDiceCountRecoveryTime();  // limits dice_count_fully_recovered_at in the same way
}

void CommonService::onStartPlaying() {
    correctFutureTimes();
    resetDailyShareFlgIfNeeded();
    NativeExt::NotificationNativeBridge::cancelAll();
}

// A change of scene is the moment for what has to be done now and then: the game saves, and looks whether a new day has
// begun.
void CommonService::onExecSceneTransition() {
    game()->setIsPreventingSave(false);  // an unfinished turn on the board is saved now, too
    resetDailyShareFlgIfNeeded();
    // Both services are null on the first screens, before the data is loaded.
    LoginBonusService* loginBonuses = game()->getLoginBonusSvc();
    // Usually, a new day starts with its login bonus. For players who have got all bonuses, it starts here.
    if (loginBonuses) loginBonuses->startDayIfNoBonusIsLeft();
    CoinService* coinCounts = game()->getCoinSvc();
    if (coinCounts) coinCounts->clearCoinCountCache();  // the next screen asks the server again
    game()->savePlayerData();
}

// ---- Requests in the background ----

// Asks the server whether it is under maintenance. The answer also shows that the game is online, and how fast the
// server is.
void CommonService::checkMaintainanceStatus(std::function<void()> checked) {
    const bool isRequestRunning = !_onMaintenanceChecked.empty();
    _onMaintenanceChecked.push_back(std::move(checked));
    if (isRequestRunning) return;  // its answer calls back all callers
    auto onAnswer = [this, sentAt = deviceTime()](HttpRequest&, const HttpResponse& response) {
        onMaintenanceAnswer(response, deviceTime() - sentAt);
    };
    ApiCenter::getData("https://" + settings().statisticsHost + "/api/nst", whileAlive(this, onAnswer));
}

static std::optional<bool> parseMaintenance(const HttpResponse& response) {
    if (!PWUtils::Util::validateAPIResponse(response)) return std::nullopt;
    const picojson::value answer = engine::parseJson(response.text());
    const bool isValid = answer.is<picojson::object>() && answer.get(field::isMaintenance).is<double>();
    if (!isValid) return std::nullopt;
    return answer.get(field::isMaintenance).get<double>() != 0;
}

// Called when the server has told whether it is under maintenance, or has not answered.
void CommonService::onMaintenanceAnswer(const HttpResponse& response, double secondsTaken) {
    const std::optional<bool> isMaintenance = parseMaintenance(response);
    _isOnline = isMaintenance.has_value();
    _answerTime = _isOnline ? static_cast<float>(secondsTaken) : 0;

    // Emptied before the calls, which may ask the server again.
    const std::vector<std::function<void()>> callbacks = std::exchange(_onMaintenanceChecked, {});
    if (isMaintenance) setUnderMaintenance(*isMaintenance);
    for (const std::function<void()>& checked : callbacks) notify(checked);
}

// At the end of the maintenance, the screen goes on to where the player was heading.
void CommonService::setUnderMaintenance(bool isMaintenance) {
    const bool hasEnded = _isMaintenance && !isMaintenance;
    _isMaintenance = isMaintenance;
    if (hasEnded) dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/false);
}

// Asks the server for newer master data: prices, events and all else that can change without a new version of the app.
// If there are any, the screens restart the game, which then downloads them.
void CommonService::checkMasterVersion(std::function<void()> checked) {
    player().last_master_loaded_at = getNow();  // despite its name, the time of the last check
    // If another caller is already waiting for the server's answer, this one goes on at once, with the result of the
    // last check.
    const bool isAnotherWaiting = _onMasterChecked != nullptr;
    if (isAnotherWaiting) {
        notify(checked);
        return;
    }
    _onMasterChecked = std::move(checked);  // called after the server's answer
    auto onAnswer = [this](HttpRequest&, const HttpResponse& response) {
        const bool hasVersions =
            PWUtils::Util::validateAPIResponse(response) && parseMasterData(kMasterType::Version, response.body);
        if (hasVersions) _isMasterOutdated = isAnyMasterArchiveOutdated(player());
        // Emptied first, as the callback may start a new check.
        const std::function<void()> callback = std::exchange(_onMasterChecked, nullptr);
        notify(callback);
    };
    ApiCenter::getData(masterArchiveUrl(kMasterType::Version), whileAlive(this, onAnswer));
}

void CommonService::checkMasterVersionIfDue(std::int64_t minSeconds, std::function<void()> checked) {
    const bool isDue = player().last_master_loaded_at + minSeconds < getNow();
    if (isDue)
        checkMasterVersion(std::move(checked));
    else
        notify(checked);
}

bool CommonService::checkVersionUp() const { return device::getAppVersion() != player().old_app_ver; }

void CommonService::replaseLocalAppVersion() {
    if (!checkVersionUp()) return;
    player().old_app_ver = device::getAppVersion();
    game()->savePlayerData();
}

// ---- The player ----

bool CommonService::isMainTutorialFinished() const { return player().tutorial_phase >= TutorialPhase::SeeOff; }
bool CommonService::isAlbumTutorialFinished() const { return player().tutorial_phase == TutorialPhase::Finished; }
bool CommonService::isLowMode() { return player().quality == Quality::Low; }
bool CommonService::canReview() const { return player().goal_count > 0 && !player().did_review; }
bool CommonService::isFirstReview() const { return player().is_first_review; }

void CommonService::didShowFirstReview() {
    player().is_first_review = false;
    game()->savePlayerData();
}

void CommonService::didReview() {
    player().did_review = true;
    game()->savePlayerData();
}

void CommonService::resetReview() {
    player().did_review = false;
    player().did_incentive_review = false;
    player().is_first_review = true;
    player().is_first_incentive_review = true;
    game()->savePlayerData();
}

void CommonService::resetDailyShareFlgIfNeeded() {
    const std::tm last = localTime(player().last_played_at);
    const std::tm now = localTime(getNow());
    const bool isNewDay = last.tm_year < now.tm_year || last.tm_mon < now.tm_mon || last.tm_mday < now.tm_mday;
    if (isNewDay) player().is_daily_shared = false;
}

// The end of the present day was stored when the day began, so that another time zone does not move it.
std::int64_t CommonService::getTomorrowRecoverTime() const {
    const std::int64_t endOfDay = player().next_video_count_recover_at;
    return getNow() < endOfDay ? endOfDay : getEndOfDay(endOfDay);
}

void CommonService::recoverVideoCountIfPossible() {
    if (!_hasServerTime) return;
    cacheUpdateVideoLimitEntity();
    if (getNow() >= player().next_video_count_recover_at) recoverVideoCount();
}

static constexpr int noVideoLimit = -1;

static void beginVideoLimit(const UpdateVideoLimitEntity& limit) {
    const int change = limit.video_limit_count - game()->getCommonParam().max_video_count;
    player().available_video_count = std::clamp(player().available_video_count + change, 0, limit.video_limit_count);
    player().current_update_video_limit_id = limit.id;
}

// Players can watch a certain number of reward videos a day. For some periods, the master data sets another number
// (`_videoLimit`). This notices when such a period has begun or ended.
void CommonService::cacheUpdateVideoLimitEntity() {
    const std::vector<UpdateVideoLimitEntity> openLimits = openRows<UpdateVideoLimitEntity>();
    _videoLimit = openLimits.empty() ? std::nullopt : std::optional(openLimits.front());
    const int previousId = player().current_update_video_limit_id;  // the period at the last call; noVideoLimit: none
    if (!_videoLimit && previousId == noVideoLimit) return;  // the usual case: there is no such period, and was none
    if (!_videoLimit)
        // The period with more or fewer videos a day is over. The usual number counts again from the next day.
        player().current_update_video_limit_id = noVideoLimit;
    else if (_videoLimit->id != previousId)
        beginVideoLimit(*_videoLimit);  // also changes how many videos are left today
    game()->savePlayerData();
}

// `count`: today's limit minus the videos left from the last day. Negative if that day had a higher limit.
static void reportWatchedVideos(int count, bool hasSpecialLimit) {
    const bool hasCountToReport = hasSpecialLimit ? count > 0 : count != 0;
    if (hasCountToReport) CommonService::sendEvent("dailyShowVideoAdCount", std::to_string(count));
}

// When a new day has begun, the player can watch all of its reward videos.
void CommonService::recoverVideoCount() {
    // For some periods, the master data sets another number of videos a day (_videoLimit).
    const int dailyCount = _videoLimit ? _videoLimit->video_limit_count : game()->getCommonParam().max_video_count;
    const bool isFirstDay = player().next_video_count_recover_at == 0;
    // For analytics: how many videos the player has watched on the last day.
    if (!isFirstDay)
        reportWatchedVideos(dailyCount - player().available_video_count, /*hasSpecialLimit=*/_videoLimit.has_value());

    player().available_video_count = dailyCount;
    player().next_video_count_recover_at = getTomorrowRecoverTime();
    player().is_seen_video_ad_in_video_square = false;
    player().is_seen_video_ad_in_dice_recovery = false;
    game()->savePlayerData();
}

// Called when the app goes to the background. Until the player is back, the phone notifies them when all dice have
// recovered, and when somebody comes to their rooms.
void CommonService::registLocalPush() {
    NativeExt::NotificationNativeBridge::cancelAll();
    const bool isPlayedElsewhere = DataMigrationService::getInstance()->isMigraioneFinished();
    if (isPlayedElsewhere) return;  // the other device has the notifications

    enum Kind { DiceRecovered = 1, NewChara = 2, SubChara = 3 };
    const std::int64_t now = getNow();
    auto schedule = [now](std::int64_t time, const std::string& text, Kind kind) {
        NativeExt::NotificationNativeBridge::registerNotificationOnce(static_cast<float>(time - now), text, kind);
    };
    const WordParamEntity& words = game()->getWordParam();
    if (player().enable_noti_dice) {
        const std::int64_t recoveredAt = player().dice_count_fully_recovered_at;
        if (recoveredAt != 0 && recoveredAt >= now) schedule(recoveredAt, words.noti_dice, DiceRecovered);
    }
    if (player().enable_noti_new_chara) {
        for (std::int64_t arrival : rooms()->getLocalPushNewCharaInfo(now))
            schedule(arrival, words.noti_new_chara, NewChara);
    }
    if (player().enable_noti_enemy_chara) {
        for (const auto& [name, arrival] : rooms()->getLocalPushSubCharaInfo(now))
            schedule(arrival, PWUtils::StringUtil::replaceWord(words.noti_sub_chara, "#sub", name), SubChara);
    }
}

// ---- Reward videos ----

CommonService::VideoState& CommonService::video(Video network) {
    static VideoState states[2];
    return states[static_cast<int>(network)];
}

namespace {

using Video = CommonService::Video;

// What an event of an ad network means for that network's video.
struct AdEvent {
    int code;
    Event<> event;
    Video network;
    // Whether the network now has a video to show (isAvailable), or has none (hasFailed). If both are false, the event
    // changes nothing about that.
    bool isAvailable = false;
    bool hasFailed = false;
    bool endsLoading = false;
    bool replacesAdMob = false;
    bool startsLog = false, isLogged = true;  // startsLog: deletes the older events from the log
};
// clang-format off
constexpr AdEvent adEvents[] = {
    {.code = 100, .event = GameEvent::adstirVideoOnLoad, .network = Video::Adstir, .isAvailable = true, .endsLoading = true, .replacesAdMob = true},
    {.code = 101, .event = GameEvent::adstirVideoOnFailed, .network = Video::Adstir, .hasFailed = true, .endsLoading = true},
    {.code = 102, .event = GameEvent::adstirVideoOnStart, .network = Video::Adstir, .isAvailable = true},
    {.code = 103, .event = GameEvent::adstirVideoOnStartFailed, .network = Video::Adstir, .hasFailed = true},
    {.code = 104, .event = GameEvent::adstirVideoOnFinished, .network = Video::Adstir, .hasFailed = true, .startsLog = true},
    {.code = 105, .event = GameEvent::adstirVideoOnReward, .network = Video::Adstir},
    {.code = 106, .event = GameEvent::adstirVideoOnRewardCanceled, .network = Video::Adstir},
    {.code = 300, .event = GameEvent::admobVideoOnLoaded, .network = Video::AdMob, .isAvailable = true, .endsLoading = true},
    {.code = 301, .event = GameEvent::admobVideoOnOpened, .network = Video::AdMob},
    {.code = 302, .event = GameEvent::admobVideoOnStarted, .network = Video::AdMob, .isAvailable = true},
    {.code = 303, .event = GameEvent::admobVideoOnClosed, .network = Video::AdMob, .startsLog = true},
    {.code = 304, .event = GameEvent::admobVideoOnRewarded, .network = Video::AdMob},
    {.code = 305, .event = GameEvent::admobVideoOnLeftApplication, .network = Video::AdMob},
    {.code = 306, .event = GameEvent::admobVideoOnFailedToLoad, .network = Video::AdMob, .hasFailed = true, .endsLoading = true},
    {.code = 400, .event = GameEvent::fullScreenInterstitialClosed, .network = Video::Adstir, .isLogged = false},
};
// clang-format on

void updateVideoState(const AdEvent& event) {
    CommonService::VideoState& video = CommonService::video(event.network);
    if (event.isAvailable) video.hasVideo = true;
    if (event.hasFailed) video.hasVideo = false;
    if (event.endsLoading) video.canLoad = true;
    if (event.replacesAdMob) CommonService::video(Video::AdMob).hasVideo = false;
}

// The server gets this log if no video can be shown.
void updateVideoLog(const AdEvent& event) {
    if (event.startsLog) {
        CommonService::video(Video::Adstir).log.clear();
        CommonService::video(Video::AdMob).log.clear();
    }
    if (event.isLogged) CommonService::video(event.network).log.insert(event.event.name);
}

// Called when an ad network reports by a number what has happened to its video: that it has loaded, for example, or
// that the player has watched it. The table `adEvents` tells what each number means.
void onAdEvent(int code) {
    const AdEvent* report = std::ranges::find(adEvents, code, &AdEvent::code);
    if (report == std::end(adEvents)) {
        logError("There is no ad event %d", code);
        return;
    }
    updateVideoState(*report);     // whether the network has a video to show now
    dispatchEvent(report->event);  // tells the screens and AdService
    updateVideoLog(*report);       // for the server, which gets this log if no video can be shown
}

}  // namespace

void CommonService::setAdCB() { NativeExt::AdNativeBridge::setAdCallBack(onAdEvent); }

// ---- Analytics ----

void CommonService::sendEvent(const std::string& name, const std::string& value) {
    post([=] { device::trackInAppActivity(name, value); });
}
void CommonService::sendEventMetaps(const std::string& category, const std::string& name, int value) {
    post([=] { device::metapsTrackEventWithCategory(category, name, value); });
}
void CommonService::sendSpendEventMetaps(const std::string& category, const std::string& name, int value) {
    post([=] { device::metapsTrackSpendWithCategory(category, name, value); });
}

void CommonService::sendUseARCameraEventIfNeeded() {
    if (player().did_send_ar_camera_used_event) return;
    player().did_send_ar_camera_used_event = true;
    sendEvent("useARCamera", "");
    sendEventMetaps("useARCamera", "", 1);
}

static void resetDailyCounts() {
    casino()->resetLtvParamPerDay();  // what analytics count in the casino
    SlotLotteryService::clearResultLog();
    player().did_send_ar_camera_used_event = false;
    game()->clearDailyGachaFlgs();
    game()->savePlayerData();
}

// Lobi is the ranking service.
static void reportOutdatedRanking() {
    const bool isOutdated = player().is_lobi_score_less_than_local_score;
    if (!isOutdated || !events()->isLatestEventMapOpen()) return;
    player().is_lobi_score_less_than_local_score = false;
    api()->requestGeneralActionLog(ServerService::LogType::RankingBehind);
}

// Called on the screen of the login bonus, or by startDayIfNoBonusIsLeft().
void CommonService::sendLogsInLoginBonusScene() {
    sendDailyDiceCountEvent();
    reportOutdatedRanking();
    resetDailyCounts();
}

// ---- Logs that stay on the device ----

// Notes an action, such as the sale of an event's prize. PlayerActionLogEntity::Type tells what the parameters are.
void CommonService::addActionLog(int type, std::int64_t param, std::int64_t param2) {
    PlayerActionLogEntity entry;
    entry.type = type;
    entry.param = param;
    entry.param2 = param2;
    entry.consumed_at = getNow();  // despite its name, the time of any action
    entry.consumed_date = PWUtils::TimeUtil::getJstDate(entry.consumed_at);
    PlayerDAO<PlayerActionLogEntity>::getInstance()->addRecord(entry);
}

// Notes that the player has used tickets, gold dice or other items. The support team can read this log if the save was
// uploaded for them.
void CommonService::addItemLog(int type, int count) {
    auto* log = PlayerDAO<PlayerItemLogEntity>::getInstance();
    PlayerItemLogEntity entry;
    entry.id = log->countAlldata() + 1;
    entry.type = type;
    entry.count = count;
    entry.consumed_at = getNow();
    entry.consumed_date = PWUtils::TimeUtil::getJstDate(entry.consumed_at);
    log->addRecord(entry);
}
