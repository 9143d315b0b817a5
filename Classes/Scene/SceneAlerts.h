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
    // Shows the alert when the earlier ones have closed.
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);

    // The communication alert says that the server does not answer. Its button asks the server again, and the alert
    // closes when an answer comes.
    void setCommunicationAlertVisible(bool visible);         // shows or removes the alert
    std::function<void(bool isMaintenance)> onServerAnswer;  // called when the server has answered again

    void showSavingError(int code);  // the data cannot be saved any more

private:
    void showNextAlert();  // shows the first of the waiting alerts, unless that alert is on the screen already
    void queueCommunicationAlert();   // adds the alert that says that the server does not answer
    void removeCommunicationAlert();  // removes the alert that says that the server does not answer
    void requestServerTime();         // asks the server again, after a tap on the alert's button
    // Called when the server has told its time, or has not answered.
    void onServerTime(PWServerTimeUtil::Status status, std::int64_t clockDifference);

    engine::Node* _screen;
    std::vector<engine::RefPtr<CSPopupAlert>> _alerts;  // the first alert is on the screen, the others wait
    engine::RefPtr<CSPopupAlert> _communicationAlert;
    bool _canRequestTime = true;  // false during a request, and for a second after a failed one
};
