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
    // Whether the manifest lists a file whose path ends in `pathEnd`. Does not check whether the file exists on the
    // disk.
    bool hasFileEndingWith(const std::string& pathEnd) const;
    std::size_t bytesToDownload() const;  // returns 0 unless checkForUpdate() has found an update

    // checkForUpdate() changes the state, but sends no event. When the server does not answer, the state is Unchecked
    // again.
    void checkForUpdate();  // asks the server whether there is a newer version
    // checkForUpdate() need not be called before downloadUpdate(). If downloadUpdate() fails, call it again: it then
    // downloads only the files that are still missing.
    void downloadUpdate();  // downloads the newest files, and installs them

    // Called after state() has changed, and never from inside downloadUpdate().
    std::function<void(Event, float percent)> onEvent;

private:
    struct Work;

    void downloadManifest();                             // requests the list of the newest files
    void onManifestFailed(Event problem);                // ends the check or the update
    void receiveManifest(const PackManifest& manifest);  // begins the downloads, or ends a mere check for an update
    void beginDownloads();    // requests the files that are not installed yet, some at a time
    void downloadNextFile();  // requests one of the missing files
    void checkAndUnpackInBackground(const std::string& name);   // called when the file has been downloaded
    void onFileReady();                                         // tells the progress, and continues the downloads
    void onFileFailed(const std::string& name, Event problem);  // continues the downloads without this file
    void continueDownloads();                                   // begins the next download, or ends the update
    void finishUpdate();                                        // installs all files, unless a download has failed
    void setStateAndNotify(State state, Event event, float percent = 100);

    State _state = State::Unchecked;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
