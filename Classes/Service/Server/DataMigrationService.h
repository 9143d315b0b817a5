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
    void markUploadOutdated();                  // the uploaded data will lack a change, such as a deal in coins
    void reuploadIfOutdated();                  // in the background, if markUploadOutdated() was called
    void confirmMigrationProgress(Done done);   // asks the server whether the player has moved
    const std::string& getMigrationId() const;  // "" or "0": there is none
    bool hasMigrationId();                      // if so, the player may be about to move
    bool isWaitingForMigraionCompleted() { return !_hasMoved && hasMigrationId(); }
    bool isMigraioneFinished() const { return _hasMoved; }
    std::string getLastModifiedAt() const;  // when the data was uploaded, as a text

    // ---- The new device ----
    // Checks an id that the player has typed. `done` also gets the time of the upload.
    void validateForMigrate(const std::string& id, std::function<void(Result, const std::string& time)> done);
    // Downloads the data of another device. The player has typed both ids, which that device shows.
    void migrate(const std::string& sid, const std::string& migrationId, Done done);
    // Call this at each start, before the player is loaded.
    void adoptMovedData();  // replaces this device's data by what migrate() has downloaded

    // ---- Damaged data ----
    // Call this before the player is loaded. The damaged file is kept for the support team.
    void restoreDamagedData();  // if the data is damaged, repairs it, or replaces it by the backup
    // When the backup was made that has replaced damaged data, or "" if none has. Only the first call returns the time,
    // so that the player is told only once.
    std::string takeRestoredTime();
    bool isDataLost() const { return _isLost; }  // whether the data is damaged, and there is no backup
    // The phone's storage has a copy of this id, in case the save is damaged.
    std::string getPlayerIdForSupport() const;

    // ---- Backups ----
    void backup();  // on the device, unless the last one has more progress, or is another player's
    // Sends GameEvent::backupDone at the end.
    void regularBackup();  // makes a backup, and uploads it if that is due
    void deleteBackup();   // the one on the device, not the uploaded one
    // Call this when the player gets a new sid, the id by which the support team knows the player. Otherwise backup()
    // would think that the old backup belongs to another player, and never replace it.
    void changeBackupOwner(const std::string& oldSid, const std::string& newSid);
    static bool isDataRequestedBySupport(const std::string& sid);
    // Uploads the save, its backup and, if the game has replaced a damaged save, that one, too. `done` gets an id,
    // which the player tells the support team. With `isReadable`, the copy of the save is not encrypted, and has no
    // credentials.
    void generateMigraionIdForReserch(std::function<void(Result, const std::string& id)> done, bool isReadable = false);

    // The kinds of saves in cloud storage. Those named "Staging" are for tests.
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
    // For the support team: the game uses this player's save from the next start on.
    void migrateForResearch(const std::string& name, Target target, Done done);

private:
    void onMigrationIdReceived(const std::string& id, const Done& done);
    void uploadBackupUnlessMigrated();
    void deleteFormerBackup();
    void restoreBackup();
    static std::string timeText(std::int64_t time);  // returns "2026/12/31 09：15", or "" for 0

    bool _hasMoved = false, _isReuploading = false, _isRestored = false, _isLost = false;
    std::int64_t _uploadedAt = 0, _restoredTime = 0;
};
