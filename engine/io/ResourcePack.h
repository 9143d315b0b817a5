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
    std::string version() const;     // of the installed files
    std::string packageUrl() const;  // the folder from which the files are downloaded
    // By the manifest: does not check whether the file exists on the disk.
    bool hasFileEndingWith(const std::string& pathEnd) const;
    std::size_t bytesToDownload() const;  // 0 unless checkForUpdate() has found an update

    // Changes the state, but sends no event. When the server does not answer, the state is Unchecked again.
    void checkForUpdate();
    // Downloads and installs the newest files. checkForUpdate() need not be called before. After a failure, call this
    // again: it then downloads only the files that are still missing.
    void downloadUpdate();

    // Called after state() has changed, and never from inside downloadUpdate().
    std::function<void(Event, float percent)> onEvent;

private:
    struct Work;

    void downloadManifest();
    void onManifestFailed(Event problem);
    void receiveManifest(const PackManifest& manifest);
    void beginDownloads();
    void downloadNextFile();
    void checkAndUnpackInBackground(const std::string& name);
    void onFileReady();
    void onFileFailed(const std::string& name, Event problem);
    void continueDownloads();
    void finishUpdate();
    void setStateAndNotify(State state, Event event, float percent = 100);

    State _state = State::Unchecked;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
