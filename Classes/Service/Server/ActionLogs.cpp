#include "GameEvents.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/Server/ServerService.h"

ServerRequest ServerService::log(LogType type) { return get("/api/act").user().raw("lid", static_cast<int>(type)); }

void ServerService::sendLogEntry(const ServerRequest& entry, std::function<void()> done) {
    auto logged = [done = std::move(done)](const ServerReply&) { engine::notify(done); };
    auto ignoreFailure = [](bool) {};
    send(entry, logged, ignoreFailure);
}

void ServerService::requestGeneralActionLog(LogType type) { sendLogEntry(log(type)); }

// Logs at the server what happens in an event, such as the final rank.
void ServerService::requestActionLog(LogType type, int eventId, const std::vector<int>& values,
                                     std::function<void()> done) {
    // The server's names for `values`, in the same order.
    static const std::map<LogType, std::vector<const char*>> fieldsByType{
        {LogType::RankingSeen, {"rk", "ic"}},    // the rank, and the count of event items
        {LogType::DollTicketsRestored, {"rt"}},  // always 1: the tickets were restored
        {LogType::ScoreOfOtherEvent, {"peid"}},  // the id of the event to which the score belongs
    };
    ServerRequest request = log(type).sid().raw("eid", eventId);  // sid: the player's id for the support team
    const auto found = fieldsByType.find(type);
    if (found != fieldsByType.end()) {
        const std::vector<const char*>& fields = found->second;
        for (std::size_t i = 0; i < std::min(fields.size(), values.size()); ++i) request.raw(fields[i], values[i]);
    }
    sendLogEntry(request, std::move(done));
}

void ServerService::requestMigrateActionLog(int errorKind, long status, const std::string& address) {
    sendLogEntry(
        log(LogType::MigrationDownloadFailed).sid().raw("eid", errorKind).raw("st", status).encrypted("dl", address));
}

void ServerService::requestMigrateFileSizeLog(LogType type, long kilobytes, long files) {
    sendLogEntry(log(type).sid().raw("sz", kilobytes).raw("sc", files));
}

void ServerService::requestExchangeItemLog(int itemId, int remaining, std::int64_t medals) {
    const auto loggedMedals = static_cast<std::int32_t>(medals);  // the server reads 32 bits
    sendLogEntry(log(LogType::ItemExchanged).raw("itd", itemId).raw("avc", remaining).raw("mc", loggedMedals));
}

void ServerService::requestDoubleRestoreLog(const std::string& transactionId) {
    sendLogEntry(log(LogType::ReceiptDeliveredTwice).raw("tid", transactionId));
}

// When no video ad can be shown, the server gets a log. Each of these fields in it tells whether the ad network has
// sent a certain event since the last video.
struct VideoField {
    const char *name, *event;
};
static constexpr VideoField adstirFields[] = {
    {"advol", GameEvent::adstirVideoOnLoad.name},          {"advof", GameEvent::adstirVideoOnFailed.name},
    {"advos", GameEvent::adstirVideoOnStart.name},         {"advosf", GameEvent::adstirVideoOnStartFailed.name},
    {"advofi", GameEvent::adstirVideoOnFinished.name},     {"advor", GameEvent::adstirVideoOnReward.name},
    {"advoc", GameEvent::adstirVideoOnRewardCanceled.name}};
static constexpr VideoField adMobFields[] = {
    {"amvol", GameEvent::admobVideoOnLoaded.name},        {"amvoo", GameEvent::admobVideoOnOpened.name},
    {"amvos", GameEvent::admobVideoOnStarted.name},       {"amvoc", GameEvent::admobVideoOnClosed.name},
    {"amvor", GameEvent::admobVideoOnRewarded.name},      {"amvola", GameEvent::admobVideoOnLeftApplication.name},
    {"amvoftl", GameEvent::admobVideoOnFailedToLoad.name}};

// Helps to find out why neither ad network has a video.
void ServerService::requestFailedVideoLog() {
    const CommonService::VideoState& adstir = CommonService::video(CommonService::Video::Adstir);
    const CommonService::VideoState& adMob = CommonService::video(CommonService::Video::AdMob);
    ServerRequest request = log(LogType::VideoFailed).sid();
    request.raw("app_ver", NativeExt::CommonNativeBridge::getAppVersion()).raw("os", "Android");
    // In these names, "i" stands for "initialised", and "f" for "failed".
    request.raw("advi", adstir.canLoad).raw("advf", !adstir.hasVideo);
    request.raw("amvi", adMob.canLoad).raw("amvf", !adMob.hasVideo);
    for (auto [name, event] : adstirFields) request.raw(name, adstir.log.contains(event));
    for (auto [name, event] : adMobFields) request.raw(name, adMob.log.contains(event));
    sendLogEntry(request);
}
