#include "Scene/SceneAlerts.h"
#include "DataModel/DAO/Saving.h"
#include "Service/Game/CommonService.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"

using namespace engine;
using Status = PWServerTimeUtil::Status;

static constexpr const char *alertName = "aleart_popup", *errorName = "error_popup";

CSPopupAlert* SceneAlerts::queueAlert(CSPopupAlert::BtnType type, const std::string& message) {
    auto* alert = make<CSPopupAlert>(type, message);
    alert->onGone = [this] {
        _alerts.erase(_alerts.begin());  // this alert
        // Waits for the next frame, when this alert has been removed.
        post(whileAlive(_screen, [this] { showNextAlert(); }));
    };
    _alerts.push_back(alert);
    if (_alerts.size() == 1) showNextAlert();
    return alert;
}

void SceneAlerts::showNextAlert() {
    if (_alerts.empty() || _alerts.front()->parent()) return;
    _screen->addChild(_alerts.front(), topmost, alertName);
    _alerts.front()->show();
}

// Called when the data cannot be saved any more. The alert has no button, as the player has to restart the app.
void SceneAlerts::showSavingError(int code) {
    if (_screen->child(errorName)) return;
    auto message = PWUtils::StringUtil::format(
        "エラーを発見いたしました。\n(error:%03d)\n\n恐れ入りますが、\nアプリの再起動を\nお願いします。", code);
    if (code == db::diskFull) message += "\n\n端末の空き容量が足りません。";
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::None, message);
    _screen->addChild(alert, topmost, errorName);
    alert->show();
}

// ---- No answer from the server ----

static std::string communicationMessage() {
    std::string message = SceneAlerts::communicationFailed;
    if (PWServerTimeUtil::getInstance()->isDeviceDateDoubtful())
        message += "\n\n端末の日時もご確認ください。\n" +
                   PWUtils::TimeUtil::toStringFromTime(static_cast<std::int64_t>(deviceTime()));
    return message;
}

void SceneAlerts::setCommunicationAlertVisible(bool visible) {
    _canRequestTime = true;
    if (visible)
        queueCommunicationAlert();
    else
        removeCommunicationAlert();
}

void SceneAlerts::queueCommunicationAlert() {
    if (_communicationAlert) return;
    _communicationAlert = queueAlert(CSPopupAlert::BtnType::Ok, communicationMessage());
    _communicationAlert->setAutoHideEnabled(false);
    _communicationAlert->onTapOkBtn = [this] { requestServerTime(); };
}

// Called when the server answers again.
void SceneAlerts::removeCommunicationAlert() {
    if (!_communicationAlert) return;
    const RefPtr<CSPopupAlert> alert = _communicationAlert;
    _communicationAlert = nullptr;
    const bool isOnScreen = alert->parent();
    if (isOnScreen)
        alert->removeFromParent();  // calls the alert's onGone, which shows the next alert
    else
        std::erase(_alerts, alert);
}

void SceneAlerts::requestServerTime() {
    if (!_canRequestTime) return;
    _canRequestTime = false;
    constexpr int timeout = 5;
    auto answered = [this](Status status, std::int64_t clockDifference) { onServerTime(status, clockDifference); };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(whileAlive(_screen, answered), timeout);
}

// Called after a tap on the communication alert, which asks the server again. An answer closes the alert.
void SceneAlerts::onServerTime(Status status, std::int64_t clockDifference) {
    common()->onGetServerTime(status == Status::Success, clockDifference);
    if (status == Status::Failure) {  // no answer: the alert stays open, and its button works again after a second
        constexpr float secondsBetweenRequests = 1;
        auto enableButton = [this] { _canRequestTime = true; };
        scheduleOnce(_screen, "delay_get_diff_from_server_time", secondsBetweenRequests, enableButton);
        return;
    }
    if (_communicationAlert) _communicationAlert->hide();
    _communicationAlert = nullptr;
    notify(onServerAnswer, status == Status::Maintenance);
}
