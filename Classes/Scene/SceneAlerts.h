#pragma once
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Utils/PWServerTimeUtil.h"
#include <vector>

// The alerts of one screen. They are shown one after the other.
class SceneAlerts {
public:
    static constexpr const char* communicationFailed = "通信に失敗しました。\n通信状況の良いところで\nお試しください。";

    explicit SceneAlerts(engine::Node* screen) : _screen(screen) {}

    bool isShowing() const { return !_alerts.empty(); }
    CSPopupAlert* queue(CSPopupAlert::BtnType type, const std::string& message);

    // The alert that says that the server does not answer. Its button requests the server's time again, and the alert
    // closes when the server answers.
    void setCommunicationAlertVisible(bool visible);
    std::function<void(bool isMaintenance)> onAnswer;  // called when the server has answered that request

    // An alert without a button, which asks the player to restart the app. It does not wait for other alerts.
    void showError(int code);

private:
    void showNext();
    void retry();
    void onServerTime(PWServerTimeUtil::Status status, std::int64_t difference);

    engine::Node* _screen;
    std::vector<engine::RefPtr<CSPopupAlert>> _alerts;  // the first one is on the screen, the others wait
    engine::RefPtr<CSPopupAlert> _communication;        // null unless it is shown or waits
    bool _canRetry = true;  // false while a request is under way, and for a second after it has failed
};
