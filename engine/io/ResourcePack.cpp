#include "engine/io/ResourcePack.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/io/Http.h"
#include "engine/io/PackFolder.h"

namespace engine {

static constexpr int maxDownloads = 6;  // at a time

struct ResourcePack::Work {
    std::string shipped;  // the file name of the shipped manifest
    PackFolder folder;
    std::string address = {};                 // the URL of the newest manifest
    std::optional<PackManifest> local = {};   // the installed manifest, or else the shipped one
    std::optional<PackManifest> remote = {};  // the newest manifest, once it has been downloaded
    // The state of an update:
    std::vector<std::string> missing = {};  // the files that have not been requested yet
    std::vector<std::string> failed = {};   // the files that could not be downloaded or unpacked
    bool unpackingFailed = false;
    int running = 0;         // how many files are being downloaded
    int failuresInARow = 0;  // how many of the last downloads have failed, since one succeeded
    std::size_t ready = 0;   // how many files need no download any more
};

ResourcePack::ResourcePack(std::string manifest, std::string folder)
    : _work(new Work{.shipped = std::move(manifest), .folder = PackFolder(std::move(folder))}) {}

ResourcePack::~ResourcePack() = default;

bool ResourcePack::init() {
    std::optional<PackManifest> shipped = readManifest(readText(_work->shipped).value_or(""));
    if (!shipped) logError("Resource pack %s has no readable manifest", _work->shipped.c_str());
    // The shipped manifest names the present server. An installed one may be older, and name another.
    if (shipped) _work->address = shipped->manifest;
    _work->local = _work->folder.manifest();
    if (!_work->local) _work->local = std::move(shipped);
    return true;
}

std::string ResourcePack::version() const { return _work->local ? _work->local->version : ""; }
std::string ResourcePack::packageUrl() const { return _work->local ? _work->local->package : ""; }

bool ResourcePack::holds(const std::string& file) const { return _work->local && _work->local->holds(file); }

std::size_t ResourcePack::missingBytes() const {
    if (_state != State::NeedsUpdate) return 0;
    std::size_t bytes = 0;
    for (const std::string& name : _work->folder.missing(*_work->remote)) bytes += _work->remote->files[name].size;
    return bytes;
}

void ResourcePack::check() {
    if (_state == State::Checking || _state == State::Updating) return;
    _state = State::Checking;
    fetchManifest();
}

void ResourcePack::update() {
    const bool isBusy = _state == State::Checking || _state == State::Updating;
    _state = State::Updating;
    if (isBusy) return;  // receiveManifest() goes on with the update
    auto begin = [this] {
        if (_work->remote)
            beginDownloads();
        else
            fetchManifest();
    };
    post(whileAlive(this, begin));
}

void ResourcePack::fetchManifest() {
    if (_work->address.empty()) {
        receiveManifest({}, Event::NoLocalManifest);
        return;
    }
    auto request = make<HttpRequest>(_work->address);
    request->isDownload = true;
    request->onAnswer = whileAlive(this, [this](HttpRequest&, const HttpResponse& response) {
        if (response.succeeded)
            receiveManifest(readManifest(response.text()), Event::ManifestUnreadable);
        else
            receiveManifest({}, Event::ManifestDownloadFailed);
    });
    send(request);
}

// Goes on with the check or the update that has asked for it. `problem` says why there is no manifest, if there is
// none.
void ResourcePack::receiveManifest(std::optional<PackManifest> manifest, Event problem) {
    const bool isUpdating = _state == State::Updating;
    if (!manifest) {
        if (isUpdating)
            setState(State::Failed, problem);
        else
            _state = State::Unchecked;
        return;
    }
    _work->remote = std::move(manifest);
    if (isUpdating)
        beginDownloads();
    else
        _state = _work->remote->version == version() ? State::UpToDate : State::NeedsUpdate;
}

void ResourcePack::beginDownloads() {
    Work& work = *_work;
    if (work.remote->version == version()) {
        setState(State::UpToDate, Event::AlreadyUpToDate);
        return;
    }
    work.folder.prepareDownloadFolder(*work.remote);
    work.missing = work.folder.missing(*work.remote);
    work.ready = work.remote->files.size() - work.missing.size();
    work.failed.clear();
    work.unpackingFailed = false;
    work.failuresInARow = 0;
    if (work.missing.empty()) {
        finishUpdate();
        return;
    }
    for (int i = 0; i < maxDownloads; ++i) downloadNextFile();
}

void ResourcePack::downloadNextFile() {
    Work& work = *_work;
    // When as many in a row have failed as run at a time, the server is to blame, not a file.
    const bool isServerBroken = work.failuresInARow >= maxDownloads;
    if (work.missing.empty() || isServerBroken) return;
    const std::string name = work.missing.back();
    work.missing.pop_back();
    ++work.running;

    const PackManifest::File file = work.remote->files[name];
    auto onEnd = whileAlive(this, [this, name](Event outcome) { endDownload(name, outcome); });
    // Checks and unpacks the file on the background thread.
    auto stageFile = [name, file, onEnd, folder = work.folder] {
        const Event outcome = folder.stage(name, file);
        post([onEnd, outcome] { onEnd(outcome); });
    };
    auto request = make<HttpRequest>(work.remote->package + toPercent(name, "./~"));
    request->isDownload = true;
    request->file = work.folder.downloadPath(name, file);
    request->onAnswer = whileAlive(this, [onEnd, stageFile](HttpRequest&, const HttpResponse& response) {
        constexpr int rangeNotSatisfiable = 416;  // the whole file was there already, or it is wrong
        if (response.succeeded || response.status == rangeNotSatisfiable)
            runInBackground(stageFile);
        else
            onEnd(Event::Failed);
    });
    send(request);
}

void ResourcePack::endDownload(const std::string& name, Event outcome) {
    Work& work = *_work;
    const bool isReady = outcome == Event::FileUpdated;
    --work.running;
    work.failuresInARow = isReady ? 0 : work.failuresInARow + 1;
    downloadNextFile();
    if (work.running == 0) post(whileAlive(this, [this] { finishUpdate(); }));

    if (outcome == Event::UnpackingFailed) work.unpackingFailed = true;
    if (!isReady) {
        work.failed.push_back(name);
        return;
    }
    ++work.ready;
    const float share = 100.f * static_cast<float>(work.ready) / static_cast<float>(work.remote->files.size());
    setState(State::Updating, outcome, share);
}

void ResourcePack::finishUpdate() {
    Work& work = *_work;
    if (!work.failed.empty()) {
        logWarning("Resource pack %s lacks %zu files, such as %s", work.shipped.c_str(),
                   work.failed.size() + work.missing.size(), work.failed.front().c_str());
        setState(State::Failed, work.unpackingFailed ? Event::UnpackingFailed : Event::Failed);
        return;
    }
    if (!work.folder.replace(*work.remote)) {
        logWarning("Resource pack %s cannot replace its files", work.shipped.c_str());
        setState(State::Failed, Event::Failed);
        return;
    }
    work.local = work.remote;
    setState(State::UpToDate, Event::Finished);
}

// Also sends the event. Must be the caller's last statement, since the handler may release the pack.
void ResourcePack::setState(State state, Event event, float percent) {
    _state = state;
    notify(onEvent, event, percent);
}

}  // namespace engine
