#include "engine/io/ResourcePack.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/io/Http.h"
#include "engine/io/PackFolder.h"

namespace engine {

static constexpr int maxDownloads = 6;  // at the same time

struct ResourcePack::Work {
    std::string shippedFile;  // the manifest that came with the app; names the pack in the log
    PackFolder folder;
    std::string manifestUrl = {};
    std::optional<PackManifest> localManifest = {};   // of the last update, or else the app's own
    std::optional<PackManifest> newestManifest = {};  // once it has been downloaded

    // ---- During an update ----
    std::vector<std::string> missing = {};  // not requested yet
    std::vector<std::string> failed = {};
    bool unpackingFailed = false;
    int running = 0;  // being downloaded or unpacked
    int failuresInARow = 0;
    std::size_t readyCount = 0;  // already installed or downloaded
};

ResourcePack::ResourcePack(std::string manifestFile, std::string folder)
    : _work(new Work{.shippedFile = std::move(manifestFile), .folder = PackFolder(std::move(folder))}) {}

ResourcePack::~ResourcePack() = default;

// Finds out which files the pack has: those of the last update or, before the first one, those that came with the app.
bool ResourcePack::init() {
    std::optional<PackManifest> shipped = readManifest(readText(_work->shippedFile).value_or(""));
    if (!shipped) logError("Resource pack %s has no readable manifest", _work->shippedFile.c_str());
    // The installed manifest may be older than the app, and name a server that no longer exists.
    if (shipped) _work->manifestUrl = shipped->manifestUrl;
    _work->localManifest = _work->folder.readInstalledManifest();
    if (!_work->localManifest) _work->localManifest = std::move(shipped);
    return true;  // also without any manifest: the pack then has no files
}

std::string ResourcePack::version() const { return _work->localManifest ? _work->localManifest->version : ""; }
std::string ResourcePack::packageUrl() const { return _work->localManifest ? _work->localManifest->packageUrl : ""; }

bool ResourcePack::hasFileEndingWith(const std::string& pathEnd) const {
    return _work->localManifest && _work->localManifest->hasFileEndingWith(pathEnd);
}

std::size_t ResourcePack::bytesToDownload() const {
    if (_state != State::NeedsUpdate) return 0;
    std::size_t bytes = 0;
    for (const std::string& name : _work->folder.filesToDownload(*_work->newestManifest))
        bytes += _work->newestManifest->files[name].size;
    return bytes;
}

void ResourcePack::checkForUpdate() {
    if (_state == State::Checking || _state == State::Updating) return;
    _state = State::Checking;
    downloadManifest();
}

// Downloads the files that have changed on the server. The newest manifest lists them, so it has to be there first.
void ResourcePack::downloadUpdate() {
    if (_state == State::Updating) return;
    const bool isManifestRequested = _state == State::Checking;  // checkForUpdate() is downloading it
    _state = State::Updating;
    if (isManifestRequested) return;  // when it arrives, receiveManifest() sees the new state, and begins the downloads
    auto begin = [this] {
        if (_work->newestManifest)
            beginDownloads();
        else
            downloadManifest();
    };
    // In the next frame, since `begin` can fail at once: `onEvent`, which tells the pack's owner, must not be called
    // from inside downloadUpdate().
    post(whileAlive(this, begin));
}

// The manifest on the server tells whether there is an update, and lists its files.
void ResourcePack::downloadManifest() {
    if (_work->manifestUrl.empty()) {  // without a manifest of the app, the server's address is unknown
        onManifestFailed(Event::NoLocalManifest);
        return;
    }
    auto request = make<HttpRequest>(_work->manifestUrl);
    request->isDownload = true;
    request->onAnswer = whileAlive(this, [this](HttpRequest&, const HttpResponse& response) {
        if (!response.succeeded) {
            onManifestFailed(Event::ManifestDownloadFailed);
            return;
        }
        const std::optional<PackManifest> manifest = readManifest(response.text());
        if (manifest)
            receiveManifest(*manifest);
        else
            onManifestFailed(Event::ManifestUnreadable);
    });
    send(request);
}

void ResourcePack::onManifestFailed(Event problem) {
    if (_state == State::Updating)
        setStateAndNotify(State::Failed, problem);
    else
        _state = State::Unchecked;  // a check that has failed sends no event
}

void ResourcePack::receiveManifest(const PackManifest& manifest) {
    _work->newestManifest = manifest;
    if (_state == State::Updating)
        beginDownloads();
    else
        _state = manifest.version == version() ? State::UpToDate : State::NeedsUpdate;
}

// Downloads only the files that have changed since the last update, some at a time.
void ResourcePack::beginDownloads() {
    Work& work = *_work;
    if (work.newestManifest->version == version()) {
        setStateAndNotify(State::UpToDate, Event::AlreadyUpToDate);
        return;
    }
    work.folder.prepareDownloadFolder(*work.newestManifest);
    work.missing = work.folder.filesToDownload(*work.newestManifest);
    work.readyCount = work.newestManifest->files.size() - work.missing.size();
    work.failed.clear();
    work.unpackingFailed = false;
    work.failuresInARow = 0;
    if (work.missing.empty()) {
        finishUpdate();
        return;
    }
    for (int i = 0; i < maxDownloads; ++i) downloadNextFile();
}

// continueDownloads() calls this again after each file, whether it has arrived or failed.
void ResourcePack::downloadNextFile() {
    Work& work = *_work;
    constexpr int maxFailuresInARow = 6;
    const bool isServerBroken = work.failuresInARow >= maxFailuresInARow;
    if (work.missing.empty() || isServerBroken) return;
    const std::string name = work.missing.back();
    work.missing.pop_back();
    ++work.running;

    auto request = make<HttpRequest>(work.newestManifest->packageUrl + toPercent(name, /*keep=*/"./~"));
    request->isDownload = true;
    request->file = work.folder.downloadPath(name, work.newestManifest->files[name]);
    request->onAnswer = whileAlive(this, [this, name](HttpRequest&, const HttpResponse& response) {
        constexpr int rangeNotSatisfiable = 416;  // an earlier download has already stored the whole file
        if (response.succeeded || response.status == rangeNotSatisfiable)
            checkAndUnpackInBackground(name);
        else
            onFileFailed(name, Event::Failed);
    });
    send(request);
}

// A large file takes seconds, and the game must not stand still meanwhile.
void ResourcePack::checkAndUnpackInBackground(const std::string& name) {
    auto onChecked = whileAlive(this, [this, name](Event outcome) {
        if (outcome == Event::FileUpdated)
            onFileReady();
        else
            onFileFailed(name, outcome);
    });
    runInBackground([onChecked, name, file = _work->newestManifest->files[name], folder = _work->folder] {
        const Event outcome = folder.checkAndUnpack(name, file);
        post([onChecked, outcome] { onChecked(outcome); });
    });
}

// A file is downloaded and checked. The game gets it together with all others, at the end of the update.
void ResourcePack::onFileReady() {
    Work& work = *_work;
    ++work.readyCount;
    work.failuresInARow = 0;
    const std::size_t fileCount = work.newestManifest->files.size();
    const float percent = 100.f * static_cast<float>(work.readyCount) / static_cast<float>(fileCount);
    continueDownloads();  // first, since `onEvent` may destroy the pack
    setStateAndNotify(State::Updating, Event::FileUpdated, percent);
}

void ResourcePack::onFileFailed(const std::string& name, Event problem) {
    Work& work = *_work;
    work.failed.push_back(name);
    ++work.failuresInARow;
    if (problem == Event::UnpackingFailed) work.unpackingFailed = true;
    continueDownloads();
}

void ResourcePack::continueDownloads() {
    --_work->running;
    downloadNextFile();
    const bool wasLast = _work->running == 0;
    // Not at once: onFileReady() may be the caller, and still has to send the event for its file.
    if (wasLast) post(whileAlive(this, [this] { finishUpdate(); }));
}

// Called when no download is left. The game gets the new files only if none has failed.
void ResourcePack::finishUpdate() {
    Work& work = *_work;
    if (!work.failed.empty()) {
        const std::size_t lackingFiles = work.newestManifest->files.size() - work.readyCount;
        logWarning("Resource pack %s lacks %zu files, such as %s", work.shippedFile.c_str(), lackingFiles,
                   work.failed.front().c_str());
        setStateAndNotify(State::Failed, work.unpackingFailed ? Event::UnpackingFailed : Event::Failed);
        return;
    }
    if (!work.folder.install(*work.newestManifest)) {
        logWarning("Resource pack %s cannot replace its files", work.shippedFile.c_str());
        setStateAndNotify(State::Failed, Event::Failed);
        return;
    }
    work.localManifest = work.newestManifest;
    setStateAndNotify(State::UpToDate, Event::Finished);
}

// Must come last in its caller: `onEvent` may destroy the pack.
void ResourcePack::setStateAndNotify(State state, Event event, float percent) {
    _state = state;
    notify(onEvent, event, percent);
}

}  // namespace engine
