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
        Refused = 5,  // the server refused the id, or it was empty
        Own = 6,      // the id is this device's own
    };
    using Done = std::function<void(Result)>;

    static DataMigrationService* getInstance();

    // ---- The old device ----
    void generateMigrationID(Done done);
    void updateMigrationData(Done done);  // uploads the data again, under the same id
    void validateMigraionID(Done done);   // whether the upload is still there
    // These keep the upload up to date with what coins buy after it.
    void markUploadOutdated();  // call before a deal, and when a draw was shown
    void renewUpload();         // in the background, if it is outdated
    void confirmMigrationProgress(Done done);
    const std::string& getMigrationId() const;
    bool hasMigrationId();
    bool isWaitingForMigraionCompleted() { return !_isFinished && hasMigrationId(); }
    bool isMigraioneFinished() const { return _isFinished; }
    std::string getLastModifiedAt() const;  // the time of the upload

    // ---- The new device ----
    // `done` also gets the time of the upload.
    void validateForMigrate(const std::string& id, std::function<void(Result, const std::string& time)> done);
    void migrate(const std::string& sid, const std::string& id, Done done);
    // Installs the data that was taken over. Call before the player is loaded.
    void adoptMovedData();

    // ---- Damaged data ----
    // Replaces damaged data by the backup, and keeps it for the support team. Call before the player is loaded.
    void restoreDamagedData();
    // The time up to which the backup brought the data back, told once; "" when there was no need.
    std::string takeRestoredTime();
    bool isDataLost() const { return _isLost; }  // damaged, and without a backup
    std::string getLostPlayerId() const;

    // ---- Backups ----
    void backup();  // on the device, unless the last backup has more progress
    // Also uploads a backup when one is due. Ends by dispatching GameEvent::onDoneRegularBackup.
    void regularBackup();
    void deleteBackup();
    void renameBackup(const std::string& sid, const std::string& newSid);  // one with another sid is never renewed
    static bool isListedForRecovery(const std::string& sid);  // the support team asks this player for a copy
    // Uploads the data, its backup and damaged data under an id that the player passes to the support team. A readable
    // copy is unencrypted and lacks the credentials.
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
    static std::string timeText(std::int64_t time);

    bool _isFinished = false, _isRenewing = false, _isRestored = false, _isLost = false;
    std::int64_t _lastModified = 0, _restoredTime = 0;
};
