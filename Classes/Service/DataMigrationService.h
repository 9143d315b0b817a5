#pragma once
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Ref.h"
#include <functional>
#include <string>

// Moves the player's data between devices, and keeps copies of it in the cloud.
class DataMigrationService : public engine::Ref {
public:
    enum class Result { Success = 0, Completed = 1, Waiting = 2, Failed = 3 };

    static DataMigrationService* getInstance() {
        static auto* service = new DataMigrationService;
        return service;
    }
    bool isWaitingForMigraionCompleted() const { return false; }
    void confirmMigrationProgress(std::function<void(Result)>) {}
    bool isMigraioneFinished() const { return false; }
    void backup() {}
    void generateMigraionIdForReserch(std::function<void(Result, const std::string&)> done) {
        done(Result::Failed, "");
    }
    void regularBackup() {
        engine::post([] { engine::dispatchEvent("EVENT_CUSTOM_ON_DONE_REGULAR_BACKUP"); });
    }
};
