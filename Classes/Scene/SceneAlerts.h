#pragma once
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Utils/PWServerTimeUtil.h"
#include <vector>

// The alerts of one screen. The player sees them one after the other.
class SceneAlerts {
public:
    static constexpr const char* communicationFailed = "通信に失敗しました。\n通信状況の良いところで\nお試しください。";

    explicit SceneAlerts(engine::Node* screen) : _screen(screen) {}

    bool isShowing() const { return !_alerts.empty(); }
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);  // follows the earlier ones

    // The alert's button asks the server again, and an answer closes the alert.
    void setCommunicationAlertVisible(bool visible);         // says that the server does not answer
    std::function<void(bool isMaintenance)> onServerAnswer;  // called when that alert has closed

    void showError(int code);  // the data cannot be saved any more

private:
    void showNextAlert();
    void queueCommunicationAlert();   // tells that the server does not answer
    void removeCommunicationAlert();  // called when the server has answered
    void requestServerTime();         // called by the alert's button
    void onServerTime(PWServerTimeUtil::Status status, std::int64_t clockDifference);  // called with the answer

    engine::Node* _screen;
    std::vector<engine::RefPtr<CSPopupAlert>> _alerts;  // the first alert is on the screen, the others wait
    engine::RefPtr<CSPopupAlert> _communicationAlert;   // null when the server answers; else also in _alerts
    bool _canRequestTime = true;  // false while a request is under way, and for a second after it has failed
};
