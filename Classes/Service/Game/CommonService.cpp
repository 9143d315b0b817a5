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

// ---- The run ----

void CommonService::onGetServerTime(bool isKnown, std::int64_t difference) {
    _hasServerTime = isKnown;
    if (!isKnown) return;    // the last good difference still holds
    _isMaintenance = false;  // the server gives no time during maintenance
    PWUtils::TimeUtil::setDiffTimeFromServer(difference);
    if (GameManager::_isInitialized) game()->backFromTheBackground();
}

bool CommonService::shouldStartOver() const {
    return _isStartOverDue || player().last_launched_at + game()->getCommonParam().move_to_title_interval < getNow();
}

// The next 4:00 in the device's time zone, but at least 23 hours after `begin`, the length of the shortest day (when
// summer time starts). Otherwise, changing the time zone could start a new day every hour.
static std::int64_t getEndOfDay(std::int64_t begin) {
    constexpr int newDay = 4;
    constexpr std::int64_t shortestDay = 23 * 3600;
    std::tm now = localTime(getNow()), next{};
    next.tm_year = now.tm_year;
    next.tm_mon = now.tm_mon;
    next.tm_mday = now.tm_mday + (now.tm_hour >= newDay);
    next.tm_hour = newDay;
    return std::max(PWUtils::TimeUtil::timeLocal(next), begin + shortestDay);
}

// Corrects stored times that lie further ahead than possible, since they were set by a wrong clock. VisitPlan does the
// same for visits.
static void bringBackTimes() {
    constexpr std::int64_t minute = 60, hour = 3600;
    const std::int64_t now = getNow(), newDay = getEndOfDay(now),
                       share = now + hour * game()->getCommonParam().share_incentive_interval,
                       casinoVideo = now + minute * casino()->getCasinoParam().video_reward_interval;
    for (auto [time, latest] : {std::pair{&player().next_video_count_recover_at, newDay},
                                {&player().next_login_bonus_earned_at, newDay},
                                {&player().next_share_recover_at, share},
                                {&casino()->playerCasino.next_video_ad_enabled_at, casinoVideo},
                                {&player().last_interstitial_ad_displayed_at, now},
                                {&player().last_master_loaded_at, now},
                                {&player().last_launched_at, now},
                                {&player().last_played_at, now}})
        *time = std::min(*time, latest);
    dungeon()->correctFutureTimes();
    sugoroku()->updateDiceCountRecoveryTime();
}

void CommonService::onStartPlaying() {
    bringBackTimes();
    resetDailyShareFlgIfNeeded();
    NativeExt::NotificationNativeBridge::cancelAll();
}

void CommonService::onExecSceneTransition() {
    game()->setIsPreventingSave(false);
    resetDailyShareFlgIfNeeded();
    if (auto* bonuses = game()->getLoginBonusSvc()) bonuses->startDayWithoutBonus();
    if (auto* coins = game()->getCoinSvc()) coins->clearCoinCountCache();
    game()->savePlayerData();
}

// ---- The server ----

// One question at a time: a second one would need a connection of its own, which a very slow line may never have.
void CommonService::checkMaintainanceStatus(std::function<void()> checked) {
    _whenChecked.push_back(std::move(checked));
    if (_whenChecked.size() > 1) return;
    auto answered = [this, asked = deviceTime()](HttpRequest&, const HttpResponse& response) {
        picojson::value answer;
        if (PWUtils::Util::validateAPIResponse(response)) answer = engine::parseJson(response.text());
        _isOnline = answer.is<picojson::object>() && answer.get(field::isMaintenance).is<double>();
        _answerTime = _isOnline ? static_cast<float>(deviceTime() - asked) : 0;  // offline is not slow
        for (auto& tell : std::exchange(_whenChecked, {})) notify(tell);
        if (!_isOnline) return;
        const bool isOver =
            std::exchange(_isMaintenance, answer.get(field::isMaintenance).get<double>() != 0) && !_isMaintenance;
        if (isOver) dispatchEvent(GameEvent::onGetServerTime, false);
    };
    ApiCenter::getData("https://" + settings().statisticsHost + "/api/nst", whileAlive(this, answered));
}

void CommonService::checkMasterVersion(std::function<void()> checked) {
    player().last_master_loaded_at = getNow();
    if (_masterChecked) return notify(checked);
    _masterChecked = std::move(checked);
    auto answered = [this](HttpRequest&, const HttpResponse& response) {
        if (PWUtils::Util::validateAPIResponse(response) && parseMasterData(kMasterType::Version, response.body))
            _isMasterOutdated = isAnyMasterArchiveOutdated(player());
        notify(std::exchange(_masterChecked, nullptr));
    };
    ApiCenter::getData(masterArchiveUrl(kMasterType::Version), whileAlive(this, answered));
}

void CommonService::checkMasterVersionIfDue(std::int64_t interval, std::function<void()> checked) {
    if (player().last_master_loaded_at + interval >= getNow()) return notify(checked);
    checkMasterVersion(std::move(checked));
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
    player().did_review = player().did_incentive_review = false;
    player().is_first_review = player().is_first_incentive_review = true;
    game()->savePlayerData();
}

// Year, month and day are compared separately: an increase in any of them counts as a new day.
void CommonService::resetDailyShareFlgIfNeeded() {
    std::tm last = localTime(player().last_played_at), now = localTime(getNow());
    if (last.tm_year < now.tm_year || last.tm_mon < now.tm_mon || last.tm_mday < now.tm_mday)
        player().is_daily_shared = false;
}

// The videos come back with every new day. So their time is the end of this one, whatever the time zone is by now.
std::int64_t CommonService::getTomorrowRecoverTime() const {
    const std::int64_t end = player().next_video_count_recover_at;
    return getNow() < end ? end : getEndOfDay(end);
}

void CommonService::recoverVideoCountIfPossible() {
    if (!_hasServerTime) return;
    cacheUpdateVideoLimitEntity();
    if (getNow() >= player().next_video_count_recover_at) recoverVideoCount();
}

// A limit that begins or ends changes what is left of today's videos.
void CommonService::cacheUpdateVideoLimitEntity() {
    int& current = player().current_update_video_limit_id;
    constexpr int none = -1;
    for (const UpdateVideoLimitEntity& limit : allRows<UpdateVideoLimitEntity>()) {
        if (!game()->isUnlockedCommon(limit, getNow())) continue;
        _videoLimit = limit;
        int& left = player().available_video_count;
        if (limit.id != current)
            left = std::clamp(left + limit.video_limit_count - game()->getCommonParam().max_video_count, 0,
                              limit.video_limit_count);
        current = limit.id;
        return game()->savePlayerData();
    }
    if (std::exchange(current, none) != none) game()->savePlayerData();
}

// Called when a new day has begun: logs how many videos the player has watched, and makes all available again.
void CommonService::recoverVideoCount() {
    const bool hasSpecialLimit = _videoLimit.id == player().current_update_video_limit_id;
    const int dailyCount = hasSpecialLimit ? _videoLimit.video_limit_count : game()->getCommonParam().max_video_count;
    const int watchedCount = dailyCount - player().available_video_count;
    // The count is negative when a special limit has just ended that allowed more videos. It is logged all the same.
    const bool hasCountToLog = hasSpecialLimit ? watchedCount > 0 : watchedCount != 0;
    const bool isFirstDay = player().next_video_count_recover_at == 0;
    if (hasCountToLog && !isFirstDay) sendEvent("dailyShowVideoAdCount", std::to_string(watchedCount));

    player().available_video_count = dailyCount;
    player().next_video_count_recover_at = getTomorrowRecoverTime();
    player().is_seen_video_ad_in_video_square = false;
    player().is_seen_video_ad_in_dice_recovery = false;
    game()->savePlayerData();
}

void CommonService::registLocalPush() {
    // Those of the last time still wait when the player leaves again before the server has told the time.
    NativeExt::NotificationNativeBridge::cancelAll();
    if (DataMigrationService::getInstance()->isMigraioneFinished()) return;  // the other device calls the player
    enum Kind { DiceRecovered = 1, NewChara = 2, SubChara = 3 };
    std::int64_t now = getNow(), recovered = player().dice_count_fully_recovered_at;
    auto notify = [now](std::int64_t time, const std::string& text, Kind kind) {
        NativeExt::NotificationNativeBridge::registerNotificationOnce(static_cast<float>(time - now), text, kind);
    };
    const WordParamEntity& words = game()->getWordParam();
    if (player().enable_noti_dice && recovered != 0 && recovered >= now)
        notify(recovered, words.noti_dice, DiceRecovered);
    if (player().enable_noti_new_chara)
        for (std::int64_t time : rooms()->getLocalPushNewCharaInfo(now)) notify(time, words.noti_new_chara, NewChara);
    if (player().enable_noti_enemy_chara)
        for (const auto& [name, time] : rooms()->getLocalPushSubCharaInfo(now))
            notify(time, PWUtils::StringUtil::replaceWord(words.noti_sub_chara, "#sub", name), SubChara);
}

// ---- Reward videos ----

CommonService::VideoState& CommonService::video(Video network) {
    static VideoState states[2];
    return states[static_cast<int>(network)];
}

namespace {

using Video = CommonService::Video;

// What an event of the ad networks tells of the network's video.
enum Meaning {
    IsThere = 1,
    HasFailed = 2,
    EndsLoading = 4,
    SparesAdMob = 8,  // Adstir has a video, so AdMob's is not needed
    BeginsLog = 16,
    Unlogged = 32,
};
struct AdEvent {
    int code;
    Event<> told;
    Video network;
    int meaning = 0;
};
constexpr AdEvent adEvents[] = {
    {100, GameEvent::adstirVideoOnLoad, Video::Adstir, IsThere | EndsLoading | SparesAdMob},
    {101, GameEvent::adstirVideoOnFailed, Video::Adstir, HasFailed | EndsLoading},
    {102, GameEvent::adstirVideoOnStart, Video::Adstir, IsThere},
    {103, GameEvent::adstirVideoOnStartFailed, Video::Adstir, HasFailed},
    {104, GameEvent::adstirVideoOnFinished, Video::Adstir, HasFailed | BeginsLog},
    {105, GameEvent::adstirVideoOnReward, Video::Adstir},
    {106, GameEvent::adstirVideoOnRewardCanceled, Video::Adstir},
    {300, GameEvent::admobVideoOnLoaded, Video::AdMob, IsThere | EndsLoading},
    {301, GameEvent::admobVideoOnOpened, Video::AdMob},
    {302, GameEvent::admobVideoOnStarted, Video::AdMob, IsThere},
    {303, GameEvent::admobVideoOnClosed, Video::AdMob, BeginsLog},
    {304, GameEvent::admobVideoOnRewarded, Video::AdMob},
    {305, GameEvent::admobVideoOnLeftApplication, Video::AdMob},
    {306, GameEvent::admobVideoOnFailedToLoad, Video::AdMob, HasFailed | EndsLoading},
    {400, GameEvent::fullScreenInterstitialClosed, Video::Adstir, Unlogged},
};

void onAdEvent(int code) {
    auto event =
        std::find_if(std::begin(adEvents), std::end(adEvents), [code](auto& event) { return event.code == code; });
    if (event == std::end(adEvents)) return logError("There is no ad event %d", code);
    auto& state = CommonService::video(event->network);
    const int meaning = event->meaning;
    if (meaning & (IsThere | HasFailed)) state.hasFailed = meaning & HasFailed;
    if (meaning & EndsLoading) state.isInitialized = true;
    if (meaning & SparesAdMob) CommonService::video(Video::AdMob).hasFailed = true;
    dispatchEvent(event->told);
    if (meaning & BeginsLog)
        for (Video network : {Video::Adstir, Video::AdMob}) CommonService::video(network).log.clear();
    if (!(meaning & Unlogged)) state.log.insert(event->told.name);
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
    if (std::exchange(player().did_send_ar_camera_used_event, true)) return;
    sendEvent("useARCamera", "");
    sendEventMetaps("useARCamera", "", 1);
}

void CommonService::sendLogsInLoginBonusScene() {
    sendDailyDiceCountEvent();
    if (events()->isLatestEventMapOpen() && std::exchange(player().is_lobi_score_less_than_local_score, false))
        api()->requestGeneralActionLog(ServerService::LogType::RankingBehind);
    casino()->resetLtvParamPerDay();
    SlotLotteryService::clearResultLog();
    player().did_send_ar_camera_used_event = false;
    game()->clearDailyGachaFlgs();
    game()->savePlayerData();
}

// ---- Logs that stay on the device ----

void CommonService::addActionLog(int type, std::int64_t param, std::int64_t param2) {
    PlayerActionLogEntity entry;
    entry.type = type;
    entry.param = param;
    entry.param2 = param2;
    entry.consumed_at = getNow();
    entry.consumed_date = PWUtils::TimeUtil::getJstDate(entry.consumed_at);
    PlayerDAO<PlayerActionLogEntity>::getInstance()->addRecord(entry);
}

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
