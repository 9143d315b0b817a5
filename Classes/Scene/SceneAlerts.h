#pragma once
#include "Csb/Common/Game/CSPopupAlert.h"
#include <vector>

// The alerts of one screen. One shows at a time, and the next comes when it has gone.
class SceneAlerts {
public:
    static constexpr const char* communicationFailed = "通信に失敗しました。\n通信状況の良いところで\nお試しください。";

    explicit SceneAlerts(engine::Node* screen) : _screen(screen) {}

    bool isShowing() const { return !_alerts.empty(); }
    CSPopupAlert* queue(CSPopupAlert::BtnType type, const std::string& message);

    // The alert that says that the server does not answer. Its button asks for the server's time again, one request at
    // a time and at most one a second; the alert closes once the time is known.
    void setCommunicationAlertVisible(bool visible);
    std::function<void(bool isMaintenance)> onAnswer;  // the server has answered that request

    // Asks the player to restart the app. It has no button, and shows beside any other alert.
    void showError(int code);

private:
    void showNext();
    void retry();

    engine::Node* _screen;
    std::vector<engine::RefPtr<CSPopupAlert>> _alerts;  // the first one shows
    engine::RefPtr<CSPopupAlert> _communication;
    bool _canRetry = true;
};
