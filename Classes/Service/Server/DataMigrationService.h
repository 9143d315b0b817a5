#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"
#include <functional>
#include <string>

// Moves the player's data to another device, and makes backups. For a move, the old device gets a migration id from the
// server, and uploads its database under this id. The player types it on the new device, which uses the database from
// the next start on. All callbacks are called in a later frame.
class DataMigrationService : public engine::Ref {
public:
    enum class Result {
        Success = 0,
        Moved = 1,  // another device has taken over this device's data
        NotMoved = 2,
        Failed = 3,
        NoId = 4,         // this device has no migration id
        Refused = 5,      // the server refused the id, or no id was given
        Own = 6,          // the id is this device's own, or was used here before
        StorageFull = 7,  // on this device
    };
    using Done = std::function<void(Result)>;

    static DataMigrationService* getInstance();

    // ---- The old device ----
    void generateMigrationID(Done done);  // also uploads the data
    void updateMigrationData(Done done);  // uploads the data again, under the same id
    void validateMigraionID(Done done);
    // After the upload, the player may still buy things, which the new device would lack.
    void markUploadOutdated();                  // call this after a change such as a deal in coins
    void reuploadIfOutdated();                  // uploads in the background
    void confirmMigrationProgress(Done done);   // asks the server whether the player has moved
    const std::string& getMigrationId() const;  // "" or "0": there is none
    bool hasMigrationId();                      // if so, the player may be about to move
    bool isWaitingForMigraionCompleted() { return !_hasMoved && hasMigrationId(); }
    bool isMigraioneFinished() const { return _hasMoved; }
    std::string getLastModifiedAt() const;  // of the uploaded data

    // ---- The new device ----
    // `time`: when the data under this id was uploaded.
    void validateForMigrate(const std::string& id, std::function<void(Result, const std::string& time)> done);
    // Downloads the data of another device, which shows both ids.
    void migrate(const std::string& sid, const std::string& migrationId, Done done);
    // Call this at each start, before the player is loaded.
    void adoptMovedData();  // uses what migrate() has downloaded

    // ---- Damaged data ----
    // Call this before the player is loaded. The damaged file is kept for the support team.
    void restoreDamagedData();  // if the data is damaged, repairs it, or replaces it by the backup
    // When the backup was made that has replaced damaged data, or "" if none has. Call forgetRestoredTime() when the
    // player has been told.
    std::string getRestoredTime() const;
    void forgetRestoredTime();
    bool isDataLost() const { return _isLost; }  // whether the data is damaged, and there is no backup
    // The phone's storage has a copy of this id, in case the save is damaged.
    std::string getPlayerIdForSupport() const;

    // ---- Backups ----
    void backup();  // on the device, unless the last one has more progress, or is another player's
    // Sends GameEvent::backupDone at the end.
    void regularBackup();  // also uploads it, if that is due
    void deleteBackup();   // not the uploaded one
    // Call this when the player gets a new sid, the id for the support team: else backup() would never replace the old
    // backup.
    void changeBackupOwner(const std::string& oldSid, const std::string& newSid);
    static bool isDataRequestedBySupport(const std::string& sid);
    // Uploads the save, its backup and, if there is one, the replaced damaged save. The player tells the support team
    // the id. `isReadable`: the save is not encrypted, and has no credentials.
    void generateMigraionIdForReserch(std::function<void(Result, const std::string& id)> done, bool isReadable = false);

    // Where saved games are in the cloud storage. The places with "Staging" are for tests.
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
    // For the support team: the next start uses this player's save.
    void migrateForResearch(const std::string& name, Target target, Done done);

private:
    void onMigrationIdReceived(const std::string& id, const Done& done);
    void uploadBackupUnlessMigrated();
    void deleteFormerBackup();
    void restoreBackup();
    static std::string timeText(std::int64_t time);  // "2026/12/31 09：15", or "" for 0

    bool _hasMoved = false, _isReuploading = false, _isLost = false;
    std::int64_t _uploadedAt = 0;
};
