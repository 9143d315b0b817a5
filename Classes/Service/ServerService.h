#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <string>

// The game's API server.
class ServerService : public engine::Ref {
public:
    void resume(std::function<void()>) {}
    void requestGeneralActionLog(int) {}
    static void saveReceipt(const std::string&, const std::string&, const std::string&, const std::string&) {}
    void retryValidatingReceiptOnLaunch(std::function<void()> done) { done(); }
    void initUserData() {}
};
