#include "engine/io/ResourcePack.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/io/Http.h"
#include "engine/io/PackFolder.h"

namespace engine {

static constexpr int maxDownloads = 6;  // how many files are downloaded at the same time

struct ResourcePack::Work {
    std::string shipped;  // the file name of the manifest that came with the app
    PackFolder folder;
    std::string manifestUrl = {};             // the URL of the newest manifest
    std::optional<PackManifest> local = {};   // the installed manifest; before the first update, the app's own manifest
    std::optional<PackManifest> remote = {};  // the newest manifest, once it has been downloaded

    // The variables below are only used during an update.
    std::vector<std::string> missing = {};  // the files that have not been requested yet
    std::vector<std::string> failed = {};   // the files that could not be downloaded or unpacked
    bool unpackingFailed = false;           // whether any of the failed files was a zip that could not be unpacked
    int running = 0;                        // how many files are being downloaded or unpacked
    int failuresInARow = 0;                 // how many downloads have failed since the last success
    std::size_t ready = 0;                  // how many files are already installed or downloaded
};

ResourcePack::ResourcePack(std::string manifestFile, std::string folder)
    : _work(new Work{.shipped = std::move(manifestFile), .folder = PackFolder(std::move(folder))}) {}

ResourcePack::~ResourcePack() = default;

// Reads the manifest of the last update or, before the first update, the manifest that came with the app.
bool ResourcePack::init() {
    std::optional<PackManifest> shipped = readManifest(readText(_work->shipped).value_or(""));
    if (!shipped) logError("Resource pack %s has no readable manifest", _work->shipped.c_str());
    // Takes the server's address from the shipped manifest. The installed manifest may be older than the app, and name
    // a server that no longer exists.
    if (shipped) _work->manifestUrl = shipped->manifestUrl;
    _work->local = _work->folder.readInstalledManifest();
    if (!_work->local) _work->local = std::move(shipped);
    return true;  // also without any manifest: the pack then has no files
}

std::string ResourcePack::version() const { return _work->local ? _work->local->version : ""; }
std::string ResourcePack::packageUrl() const { return _work->local ? _work->local->packageUrl : ""; }

bool ResourcePack::hasFileEndingWith(const std::string& pathEnd) const {
    return _work->local && _work->local->hasFileEndingWith(pathEnd);
}

std::size_t ResourcePack::bytesToDownload() const {
    if (_state != State::NeedsUpdate) return 0;
    std::size_t bytes = 0;
    for (const std::string& name : _work->folder.filesToDownload(*_work->remote))
        bytes += _work->remote->files[name].size;
    return bytes;
}

void ResourcePack::checkForUpdate() {
    if (_state == State::Checking || _state == State::Updating) return;
    _state = State::Checking;
    downloadManifest();
}

// Downloads the newest files. If it is not known yet which these are, first downloads the newest manifest.
void ResourcePack::downloadUpdate() {
    const bool isBusy = _state == State::Checking || _state == State::Updating;
    _state = State::Updating;
    if (isBusy) return;  // when the requested manifest arrives, receiveManifest() begins the update
    auto begin = [this] {
        if (_work->remote)  // the newest manifest is known already
            beginDownloads();
        else
            downloadManifest();
    };
    post(whileAlive(this, begin));  // not now, as `onEvent` must not be called from inside downloadUpdate()
}

// Downloads the newest manifest, which tells the newest version of the pack, and its files.
void ResourcePack::downloadManifest() {
    if (_work->manifestUrl.empty()) {  // the app came without a manifest, which names the server
        receiveManifest({}, Event::NoLocalManifest);
        return;
    }
    auto request = make<HttpRequest>(_work->manifestUrl);
    request->isDownload = true;
    request->onAnswer = whileAlive(this, [this](HttpRequest&, const HttpResponse& response) {
        if (response.succeeded)
            receiveManifest(readManifest(response.text()), Event::ManifestUnreadable);
        else
            receiveManifest({}, Event::ManifestDownloadFailed);
    });
    send(request);
}

// Continues the check or the update that has requested the manifest. If there is no manifest, `problem` says why.
void ResourcePack::receiveManifest(std::optional<PackManifest> manifest, Event problem) {
    const bool isUpdating = _state == State::Updating;
    if (!manifest) {
        if (isUpdating)
            setStateAndNotify(State::Failed, problem);
        else
            _state = State::Unchecked;  // a check that has failed sends no event
        return;
    }
    _work->remote = std::move(manifest);
    if (isUpdating)
        beginDownloads();
    else
        _state = _work->remote->version == version() ? State::UpToDate : State::NeedsUpdate;
}

// Called when the newest manifest has arrived. Requests all files that are not installed yet, some at a time.
void ResourcePack::beginDownloads() {
    Work& work = *_work;
    if (work.remote->version == version()) {
        setStateAndNotify(State::UpToDate, Event::AlreadyUpToDate);
        return;
    }
    work.folder.prepareDownloadFolder(*work.remote);
    work.missing = work.folder.filesToDownload(*work.remote);
    work.ready = work.remote->files.size() - work.missing.size();  // counts all finished files, for the progress
    work.failed.clear();
    work.unpackingFailed = false;
    work.failuresInARow = 0;
    if (work.missing.empty()) {
        finishUpdate();
        return;
    }
    for (int i = 0; i < maxDownloads; ++i) downloadNextFile();
}

// Requests the next missing file. Does nothing if the server seems to be broken, since the last `maxDownloads`
// downloads have all failed.
void ResourcePack::downloadNextFile() {
    Work& work = *_work;
    const bool isServerBroken = work.failuresInARow >= maxDownloads;
    if (work.missing.empty() || isServerBroken) return;
    const std::string name = work.missing.back();
    work.missing.pop_back();
    ++work.running;

    auto request = make<HttpRequest>(work.remote->packageUrl + toPercent(name, /*keep=*/"./~"));
    request->isDownload = true;
    request->file = work.folder.downloadPath(name, work.remote->files[name]);
    request->onAnswer = whileAlive(this, [this, name](HttpRequest&, const HttpResponse& response) {
        constexpr int rangeNotSatisfiable = 416;  // HTTP status: an earlier download has already stored the whole file
        if (response.succeeded || response.status == rangeNotSatisfiable)
            checkFileInBackground(name);
        else
            onDownloadEnded(name, Event::Failed);
    });
    send(request);
}

// Called when a file has been downloaded. Checks and unpacks the file on the background thread, since this may take
// seconds.
void ResourcePack::checkFileInBackground(const std::string& name) {
    auto onChecked = whileAlive(this, [this, name](Event outcome) { onDownloadEnded(name, outcome); });
    runInBackground([onChecked, name, file = _work->remote->files[name], folder = _work->folder] {
        const Event outcome = folder.checkAndStage(name, file);
        post([onChecked, outcome] { onChecked(outcome); });
    });
}

// Called when a file has been downloaded and checked, or when that has failed.
void ResourcePack::onDownloadEnded(const std::string& name, Event outcome) {
    Work& work = *_work;
    const bool isReady = outcome == Event::FileUpdated;
    if (isReady) {
        ++work.ready;
        work.failuresInARow = 0;
    } else {
        work.failed.push_back(name);
        ++work.failuresInARow;
    }
    if (outcome == Event::UnpackingFailed) work.unpackingFailed = true;

    --work.running;
    downloadNextFile();  // adds 1 to `running` again, unless there is nothing more to download
    const bool wasLast = work.running == 0;
    // Finishes the update in the next frame: the event for this file, which is sent below, has to come first.
    if (wasLast) post(whileAlive(this, [this] { finishUpdate(); }));
    if (!isReady) return;
    const float percent = 100.f * static_cast<float>(work.ready) / static_cast<float>(work.remote->files.size());
    setStateAndNotify(State::Updating, outcome, percent);
}

// Called when no download is running any more. Installs the files if none is missing.
void ResourcePack::finishUpdate() {
    Work& work = *_work;
    if (!work.failed.empty()) {
        logWarning("Resource pack %s lacks %zu files, such as %s", work.shipped.c_str(),
                   work.failed.size() + work.missing.size(), work.failed.front().c_str());
        setStateAndNotify(State::Failed, work.unpackingFailed ? Event::UnpackingFailed : Event::Failed);
        return;
    }
    if (!work.folder.install(*work.remote)) {
        logWarning("Resource pack %s cannot replace its files", work.shipped.c_str());
        setStateAndNotify(State::Failed, Event::Failed);
        return;
    }
    work.local = work.remote;
    setStateAndNotify(State::UpToDate, Event::Finished);
}

// Sets the state and sends the event. This must be the caller's last statement, since `onEvent` may destroy the pack.
void ResourcePack::setStateAndNotify(State state, Event event, float percent) {
    _state = state;
    notify(onEvent, event, percent);
}

}  // namespace engine
