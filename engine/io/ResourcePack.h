#pragma once
#include "engine/base/Ref.h"
#include <optional>
#include <string>

namespace engine {

struct PackManifest;

// A set of files, such as the pictures of a board, that is kept up to date from a server. Its manifest is a list of
// these files with their sizes and hashes; it also names the pack's version, and the server's addresses. An update
// replaces the files only when all have been downloaded; after an interruption, the next update downloads only the
// rest.
class ResourcePack : public Ref {
public:
    enum class State { Unchecked, Checking, UpToDate, NeedsUpdate, Updating, Failed };
    enum class Event {
        NoLocalManifest,
        ManifestDownloadFailed,
        ManifestUnreadable,
        UnpackingFailed,
        FileUpdated,  // one more file has been downloaded; `percent` of the pack's files are now ready
        AlreadyUpToDate,
        Finished,
        Failed  // at least one file could not be downloaded; the others were tried, too, unless the server is broken
    };

    // `manifestFile` comes with the app. If an earlier update has installed a newer manifest in `folder`, the pack uses
    // that.
    ResourcePack(std::string manifestFile, std::string folder);
    ~ResourcePack() override;  // stops downloading and sends no more events
    bool init() override;

    State state() const { return _state; }
    std::string version() const;     // the version of the installed files
    std::string packageUrl() const;  // the URL of the folder from which the files are downloaded
    // Whether the pack has a file whose path ends in `pathEnd`. It only looks into the manifest: the disk may have lost
    // the file.
    bool hasFileEndingWith(const std::string& pathEnd) const;
    // Returns how much downloadUpdate() has to download; 0 unless checkForUpdate() has found an update.
    std::size_t bytesToDownload() const;

    // Asks the server whether there is a newer version. Changes the state, but sends no event. When the server does not
    // answer, the state is Unchecked again.
    void checkForUpdate();
    // Downloads the newest files, also if checkForUpdate() was not called before. After a failure, a second call
    // downloads only the files that are still missing.
    void downloadUpdate();

    // Called after state() has changed, and never from inside downloadUpdate().
    std::function<void(Event, float percent)> onEvent;

private:
    struct Work;

    void downloadManifest();
    void receiveManifest(std::optional<PackManifest> manifest, Event problem);  // `problem`: why there is none
    void beginDownloads();
    void downloadNextFile();
    void checkFileInBackground(const std::string& name);
    void onDownloadEnded(const std::string& name, Event outcome);
    void finishUpdate();  // installs all files if every download has succeeded
    void setStateAndNotify(State state, Event event, float percent = 100);

    State _state = State::Unchecked;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
