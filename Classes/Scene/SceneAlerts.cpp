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

CSPopupAlert* SceneAlerts::queue(CSPopupAlert::BtnType type, const std::string& message) {
    auto* alert = make<CSPopupAlert>(type, message);
    alert->onGone = [this] {
        _alerts.erase(_alerts.begin());
        post(whileAlive(_screen, [this] { showNext(); }));
    };
    _alerts.push_back(alert);
    if (_alerts.size() == 1) showNext();
    return alert;
}

void SceneAlerts::showNext() {
    if (_alerts.empty() || _alerts.front()->parent()) return;
    _screen->addChild(_alerts.front(), topmost, alertName);
    _alerts.front()->show();
}

void SceneAlerts::showError(int code) {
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
    _canRetry = true;
    if (visible && !_communication) {
        _communication = queue(CSPopupAlert::BtnType::Ok, communicationMessage());
        _communication->setAutoHideEnabled(false);
        _communication->onTapOkBtn = [this] { retry(); };
    } else if (!visible && _communication) {
        const RefPtr<CSPopupAlert> alert = std::exchange(_communication, nullptr);
        if (alert->parent())
            alert->removeFromParent();  // calls its onGone, which shows the next alert
        else
            std::erase(_alerts, alert);  // it was still waiting
    }
}

void SceneAlerts::retry() {
    if (!_canRetry) return;
    _canRetry = false;
    constexpr int timeout = 5;
    auto answered = [this](Status status, std::int64_t difference) { onServerTime(status, difference); };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(whileAlive(_screen, answered), timeout);
}

void SceneAlerts::onServerTime(Status status, std::int64_t difference) {
    common()->onGetServerTime(status == Status::Success, difference);
    if (status == Status::Failure) {
        constexpr float pause = 1;  // between two requests
        scheduleOnce(_screen, "delay_get_diff_from_server_time", pause, [this] { _canRetry = true; });
        return;
    }
    const RefPtr<CSPopupAlert> alert = std::exchange(_communication, nullptr);
    if (alert) alert->hide();
    notify(onAnswer, status == Status::Maintenance);
}
