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
        Completed = 1,  // the player has moved: another device uses this one's data now
        Waiting = 2,    // the player has not moved yet
        Failed = 3,
        NoId = 4,
        Refused = 5,  // the server refused the id, or it was empty
        Own = 6,      // the id was made for this device, or has brought the data to it
    };
    using Done = std::function<void(Result)>;

    static DataMigrationService* getInstance();

    // ---- The old device ----
    void generateMigrationID(Done done);  // asks the server for an id, and uploads the data
    void updateMigrationData(Done done);  // uploads the data again, under the same id
    void validateMigraionID(Done done);   // asks whether the uploaded data is still there
    // Between the upload and the move, the player may still buy things. These functions keep the upload up to date.
    void markUploadOutdated();                  // call this before a deal in coins, and when a draw was shown
    void renewUpload();                         // uploads the data again in the background, if it is marked
    void confirmMigrationProgress(Done done);   // asks the server whether the player has moved
    const std::string& getMigrationId() const;  // "" or "0": none
    bool hasMigrationId();                      // whether the player wants to move, and has an id for it
    bool isWaitingForMigraionCompleted() { return !_isFinished && hasMigrationId(); }  // not moved yet
    bool isMigraioneFinished() const { return _isFinished; }  // another device has the data now
    std::string getLastModifiedAt() const;                    // the time of the upload, as text

    // ---- The new device ----
    // Checks an id that the player has typed. `done` also gets the time of the upload.
    void validateForMigrate(const std::string& id, std::function<void(Result, const std::string& time)> done);
    void migrate(const std::string& sid, const std::string& id, Done done);  // downloads another device's data
    // Call this at each start, before the player is loaded.
    void adoptMovedData();  // replaces the data by what migrate() has downloaded

    // ---- Damaged data ----
    // Call this before the player is loaded. The damaged file is kept for the support team.
    void restoreDamagedData();  // repairs the data, or replaces it by the backup
    // Only the first call returns the time, so that the player is told once.
    std::string takeRestoredTime();              // the time of the backup that was used; "": none
    bool isDataLost() const { return _isLost; }  // whether the data is damaged and there is no backup
    std::string getLostPlayerId() const;         // for the support team; from the backup, if there is one

    // ---- Backups ----
    void backup();  // makes a backup on the device, unless the last one has more progress
    // Sends GameEvent::onDoneRegularBackup at the end.
    void regularBackup();  // makes a backup, and uploads it if that is due
    void deleteBackup();   // only the one on the device
    // Call this when the server has given the player another sid. Otherwise backup() would take the old backup for that
    // of another player, and never replace it.
    void renameBackup(const std::string& sid, const std::string& newSid);  // for the player's new id
    static bool isListedForRecovery(const std::string& sid);  // whether the support team needs a copy of the data
    // Uploads the data, its backup and damaged data for the support team. The player tells the team the id. With
    // `isReadable`, the copy is not encrypted, and has no credentials.
    void generateMigraionIdForReserch(std::function<void(Result, const std::string& id)> done, bool isReadable = false);

    // The kinds of copies in cloud storage, each in a folder of its own.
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
    void migrateForResearch(const std::string& name, Target target, Done done);  // uses a copy from the next start on

private:
    void onMigrationIdReceived(const std::string& id, const Done& done);  // uploads the data under this id
    void restoreBackup(const engine::Bytes& backup);                      // replaces the damaged data
    static std::string timeText(std::int64_t time);                       // "2026/12/31 09：15"; "" for 0

    bool _isFinished = false, _isRenewing = false, _isRestored = false, _isLost = false;
    std::int64_t _lastModified = 0, _restoredTime = 0;
};
