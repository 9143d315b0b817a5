#pragma once
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Utils/PWServerTimeUtil.h"
#include <vector>

// The alerts of one screen, which open one after the other.
class SceneAlerts {
public:
    static constexpr const char* communicationFailed = "通信に失敗しました。\n通信状況の良いところで\nお試しください。";

    explicit SceneAlerts(engine::Node* screen) : _screen(screen) {}

    bool isShowing() const { return !_alerts.empty(); }
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);

    // The communication alert says that the server does not answer. Its button asks again, and an answer closes it.
    void setCommunicationAlertVisible(bool visible);
    std::function<void(bool isMaintenance)> onServerAnswer;

    void showSavingError(int code);

private:
    void showNextAlert();
    void queueCommunicationAlert();
    void removeCommunicationAlert();
    void requestServerTime();
    void onServerTime(PWServerTimeUtil::Status status, std::int64_t clockDifference);

    engine::Node* _screen;
    std::vector<engine::RefPtr<CSPopupAlert>> _alerts;  // the first one is on the screen
    engine::RefPtr<CSPopupAlert> _communicationAlert;
    bool _canRequestTime = true;  // false during a request, and for a second after a failed one
};
