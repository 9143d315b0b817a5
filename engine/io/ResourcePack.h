#pragma once
#include "engine/base/Ref.h"
#include <optional>
#include <string>

namespace engine {

struct PackManifest;

// A set of files that is kept up to date from a server. Its manifest names a version, the addresses, and each file with
// its size and hash. Checking and updating are separate steps. Nothing is ever written outside the pack's folder. An
// update replaces the files only when all have arrived; after an interruption, it downloads only the rest.
class ResourcePack : public Ref {
public:
    enum class State { Unchecked, Checking, UpToDate, NeedsUpdate, Updating, Failed };
    enum class Event {
        NoLocalManifest,
        ManifestDownloadFailed,
        ManifestUnreadable,
        UnpackingFailed,
        FileUpdated,  // `percent` is the share of the pack's files that are ready
        AlreadyUpToDate,
        Finished,
        Failed  // after every file was tried, or too many in a row have failed
    };

    // `manifest` is the shipped manifest; one that an earlier update left in `folder` takes precedence.
    ResourcePack(std::string manifest, std::string folder);
    ~ResourcePack() override;  // stops downloading and sends no more events
    bool init() override;

    State state() const { return _state; }
    std::string version() const;
    std::string packageUrl() const;
    // Whether the path of any file of the pack ends in `file`. The disk may have lost the file since it was installed.
    bool holds(const std::string& file) const;
    std::size_t missingBytes() const;  // how much an update has to download; 0 before check() is done

    // Asks the server whether there is a newer version. Changes the state, but sends no event. When the server does not
    // answer, the state is Unchecked again.
    void check();
    void update();  // calls check() first if needed; after a failure, retries the missing files

    // Called after state() has changed, and never from inside update().
    std::function<void(Event, float percent)> onEvent;

private:
    struct Work;

    void fetchManifest();
    void receiveManifest(std::optional<PackManifest> manifest, Event problem);
    void beginDownloads();
    void downloadNextFile();
    void endDownload(const std::string& name, Event outcome);
    void finishUpdate();
    void setState(State state, Event event, float percent = 100);

    State _state = State::Unchecked;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
