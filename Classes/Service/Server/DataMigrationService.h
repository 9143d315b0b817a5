#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"
#include <functional>
#include <string>

// Moves the player's data between devices, and keeps copies of it. The old device gets a migration id from the server
// and uploads its database under it. On the new one the player types that id, and its game goes on with the old one's
// data from its next start. All answers come on a later frame.
class DataMigrationService : public engine::Ref {
public:
    enum class Result {
        Success = 0,
        Completed = 1,  // this device's data has been taken over
        Waiting = 2,
        Failed = 3,
        NoId = 4,
        Refused = 5,  // by the server, or nothing was typed
        Own = 6,      // what was typed is this device's own
    };
    using Done = std::function<void(Result)>;

    static DataMigrationService* getInstance();

    // ---- The old device ----
    void generateMigrationID(Done done);
    void updateMigrationData(Done done);  // uploads the data again, under the same id
    void validateMigraionID(Done done);   // whether the upload is still there
    void confirmMigrationProgress(Done done);
    const std::string& getMigrationId() const;
    bool hasMigrationId();
    bool isWaitingForMigraionCompleted() { return !_isFinished && hasMigrationId(); }
    bool isMigraioneFinished() const { return _isFinished; }
    std::string getLastModifiedAt() const;  // of the upload

    // ---- The new device ----
    // `done` also gets the time of the upload.
    void validateForMigrate(const std::string& id, std::function<void(Result, const std::string& time)> done);
    void migrate(const std::string& sid, const std::string& id, Done done);
    // Puts the data that was taken over in place. Before the player is loaded.
    void adoptMovedData();

    // ---- Copies ----
    void backup();  // on the device, unless the last one shows more progress
    // Also in the cloud, when it is time. Ends with EVENT_CUSTOM_ON_DONE_REGULAR_BACKUP.
    void regularBackup();
    void deleteBackup();
    static bool isListedForRecovery(const std::string& sid);  // the support team asks this player for a copy
    // For the support team, which the player tells the id. A readable one needs no key, and lacks the credentials.
    void generateMigraionIdForReserch(std::function<void(Result, const std::string& id)> done, bool isReadable = false);

    // Where the support team's tools find a copy.
    enum class Target {
        SupportStaging,
        Support,
        RegularStaging,
        Regular,
        BackupStaging,
        Backup,
        MigrationStaging,
        Migration,
    };
    void migrateForResearch(const std::string& name, Target target, Done done);

private:
    static std::string timeText(long time);

    bool _isFinished = false;
    long _lastModified = 0;
};
