#pragma once
#include "engine/base/Ref.h"
#include <optional>
#include <string>

namespace engine {

struct PackManifest;

// A set of files that is kept up to date from a server. Its manifest names a version, the server's addresses, and the
// size and hash of each file. An update replaces the files only when all have been downloaded; after an interruption,
// the next update downloads only the rest.
class ResourcePack : public Ref {
public:
    enum class State { Unchecked, Checking, UpToDate, NeedsUpdate, Updating, Failed };
    enum class Event {
        NoLocalManifest,
        ManifestDownloadFailed,
        ManifestUnreadable,
        UnpackingFailed,
        FileUpdated,  // another file has been downloaded; `percent` of the pack's files are now ready
        AlreadyUpToDate,
        Finished,
        Failed  // at least one file could not be downloaded; the others were tried, too, unless the server is broken
    };

    // `manifest` is the name of the manifest that came with the app. If an earlier update has installed another one in
    // `folder`, the pack uses that.
    ResourcePack(std::string manifest, std::string folder);
    ~ResourcePack() override;  // stops downloading and sends no more events
    bool init() override;

    State state() const { return _state; }
    std::string version() const;     // of the installed files
    std::string packageUrl() const;  // the URL of the folder with the files
    // Whether the pack has a file whose path ends in `pathEnd`. It only looks into the manifest: the disk may have lost
    // the file.
    bool hasFile(const std::string& pathEnd) const;
    std::size_t missingBytes() const;  // how much an update has to download; 0 before checkForUpdate() has ended

    // Asks the server whether there is a newer version. Changes the state, but sends no event. When the server does not
    // answer, the state is Unchecked again.
    void checkForUpdate();
    // Downloads the newest files, without a need to call checkForUpdate() before. After a failure, downloads only the
    // files that are still missing.
    void update();

    // Called after state() has changed, and never from inside update().
    std::function<void(Event, float percent)> onEvent;

private:
    struct Work;

    void fetchManifest();
    void receiveManifest(std::optional<PackManifest> manifest, Event problem);  // `problem`: why there is none
    void beginDownloads();
    void downloadNextFile();
    void checkInBackground(const std::string& name);
    void endDownload(const std::string& name, Event outcome);
    void finishUpdate();  // installs the files, if none is missing
    void setStateAndNotify(State state, Event event, float percent = 100);

    State _state = State::Unchecked;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
