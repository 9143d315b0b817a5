#pragma once
#include "engine/base/Ref.h"
#include <optional>
#include <string>

namespace engine {

struct PackManifest;

// A set of files, such as the pictures of a board, that is kept up to date from a server. Its manifest lists their
// sizes and hashes, its version and the server's addresses. An update replaces the files when all have been downloaded;
// after an interruption, the next one downloads only the rest.
class ResourcePack : public Ref {
public:
    enum class State { Unchecked, Checking, UpToDate, NeedsUpdate, Updating, Failed };
    enum class Event {
        NoLocalManifest,
        ManifestDownloadFailed,
        ManifestUnreadable,
        UnpackingFailed,
        FileUpdated,  // `percent` of the pack's files are now ready
        AlreadyUpToDate,
        Finished,
        Failed  // some files could not be downloaded; the others were tried, too, unless the server is broken
    };

    // `manifestFile` comes with the app. A newer manifest in `folder`, from an earlier update, replaces it.
    ResourcePack(std::string manifestFile, std::string folder);
    ~ResourcePack() override;  // also stops the downloads
    bool init() override;

    State state() const { return _state; }
    std::string version() const;  // of the installed files
    std::string packageUrl() const;
    // Looks into the manifest, not on the disk.
    bool hasFileEndingWith(const std::string& pathEnd) const;
    std::size_t bytesToDownload() const;  // 0 until checkForUpdate() has found an update

    // Changes the state, but sends no event. Without an answer, the state is Unchecked again.
    void checkForUpdate();
    // Works without checkForUpdate(). After a failure, call this again: it downloads only what is still missing.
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
