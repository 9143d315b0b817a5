#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"
#include <functional>
#include <string>

// Moves the player's data to another device, and makes backups. For a move, the old device gets a migration id from the
// server, and uploads its database under that id. The player types the id on the new device, which downloads the
// database and uses it from the next start on. All callbacks are called in a later frame.
class DataMigrationService : public engine::Ref {
public:
    enum class Result {
        Success = 0,
        Moved = 1,  // another device has taken over this device's data
        NotMoved = 2,
        Failed = 3,
        NoId = 4,     // this device has no migration id
        Refused = 5,  // the server refused the id, or no id was given
        Own = 6,      // the id is this device's own, or was used here before
    };
    using Done = std::function<void(Result)>;

    static DataMigrationService* getInstance();

    // ---- The old device ----
    void generateMigrationID(Done done);  // gets an id from the server, and uploads the data
    void updateMigrationData(Done done);  // uploads the data again, under the same id
    void validateMigraionID(Done done);   // checks whether the uploaded data still exists
    // Between the upload and the move, the player may still buy things, which the uploaded data lacks. These functions
    // make sure that the data is uploaded again.
    void markUploadOutdated();  // notes that the uploaded data will lack a change, such as a deal in coins
    void reuploadIfOutdated();  // uploads the data again, in the background, if markUploadOutdated() was called
    void confirmMigrationProgress(Done done);   // asks the server whether the player has moved
    const std::string& getMigrationId() const;  // returns the id for the move; "" or "0": there is none
    bool hasMigrationId();                      // whether the player has an id, and so may be about to move
    // Whether the player has an id, but has not moved yet.
    bool isWaitingForMigraionCompleted() { return !_hasMoved && hasMigrationId(); }
    bool isMigraioneFinished() const { return _hasMoved; }  // whether another device has taken over the data
    std::string getLastModifiedAt() const;                  // when the data was uploaded, as a text

    // ---- The new device ----
    // Checks an id that the player has typed. `done` also gets the time of the upload.
    void validateForMigrate(const std::string& id, std::function<void(Result, const std::string& time)> done);
    // Downloads the data of another device.
    void migrate(const std::string& sid, const std::string& migrationId, Done done);
    // Call this at each start, before the player is loaded.
    void adoptMovedData();  // replaces this device's data by what migrate() has downloaded

    // ---- Damaged data ----
    // Call this before the player is loaded. The damaged file is kept for the support team.
    void restoreDamagedData();  // if the data is damaged, repairs it, or replaces it by the backup
    // If a backup has replaced damaged data, returns when this backup was made, otherwise "". Only the first call
    // returns the time, so that the player is told only once.
    std::string takeRestoredTime();
    bool isDataLost() const { return _isLost; }  // whether the data is damaged, and there is no backup
    // The id by which the support team knows the player. The phone's storage has a copy of this id, in case the save is
    // damaged.
    std::string getPlayerIdForSupport() const;

    // ---- Backups ----
    void backup();  // makes a backup on the device, unless the last one has more progress
    // Sends GameEvent::backupDone at the end.
    void regularBackup();  // makes a backup, and uploads it if that is due
    void deleteBackup();   // deletes the backup on the device, but not the uploaded one
    // Call this when the player gets a new sid, the id by which the support team knows the player. Otherwise backup()
    // would think that the old backup belongs to another player, and never replace it.
    void changeBackupOwner(const std::string& oldSid, const std::string& newSid);
    static bool isDataRequestedBySupport(const std::string& sid);  // whether the support team wants this player's data
    // Uploads the save for the support team, together with its backup and with a damaged save that the game has
    // replaced, if there are any. `done` gets an id, which the player tells the team. With `isReadable`, the copy of
    // the save is not encrypted, and has no credentials.
    void generateMigraionIdForReserch(std::function<void(Result, const std::string& id)> done, bool isReadable = false);

    // The kinds of saves in cloud storage, each in a folder of its own.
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
    // For the support team: downloads a player's save from cloud storage. The game uses this save from the next start
    // on.
    void migrateForResearch(const std::string& name, Target target, Done done);

private:
    void onMigrationIdReceived(const std::string& id, const Done& done);  // uploads the data under this id
    void uploadBackupUnlessMigrated();  // does nothing if another device has taken over the data
    void deleteFormerBackup();
    void restoreBackup();                            // replaces the damaged data by the backup
    static std::string timeText(std::int64_t time);  // returns "2026/12/31 09：15", or "" for 0

    bool _hasMoved = false, _isReuploading = false, _isRestored = false, _isLost = false;
    std::int64_t _uploadedAt = 0, _restoredTime = 0;
};
