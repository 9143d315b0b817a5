#include "engine/io/ResourcePack.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/io/Http.h"
#include "engine/io/PackFolder.h"

namespace engine {

static constexpr int mostDownloads = 6;

struct ResourcePack::Work {
    std::string shipped;
    PackFolder folder;
    std::string address = {};  // of the newest manifest
    std::optional<PackManifest> local = {}, remote = {};
    std::vector<std::string> missing = {}, failed = {};  // not yet requested; requested and failed
    bool unpackingFailed = false;
    int running = 0, failuresInARow = 0;
    std::size_t ready = 0;
};

ResourcePack::ResourcePack(std::string manifest, std::string folder)
    : _work(new Work{.shipped = std::move(manifest), .folder = PackFolder(std::move(folder))}) {}

ResourcePack::~ResourcePack() = default;

bool ResourcePack::init() {
    std::optional<PackManifest> shipped = readManifest(readText(_work->shipped).value_or(""));
    if (!shipped) logError("Resource pack %s has no readable manifest", _work->shipped.c_str());
    // The installed manifest may still name an old server; the app's own has the present one.
    if (shipped) _work->address = shipped->manifest;
    _work->local = _work->folder.manifest();
    if (!_work->local) _work->local = std::move(shipped);
    return true;
}

std::string ResourcePack::version() const { return _work->local ? _work->local->version : ""; }
std::string ResourcePack::packageUrl() const { return _work->local ? _work->local->package : ""; }

bool ResourcePack::holds(const std::string& file) const { return _work->local && _work->local->holds(file); }

std::size_t ResourcePack::missingBytes() const {
    std::size_t bytes = 0;
    if (_state == State::NeedsUpdate)
        for (const std::string& name : _work->folder.missing(*_work->remote)) bytes += _work->remote->files[name].size;
    return bytes;
}

void ResourcePack::check() {
    if (_state == State::Checking || _state == State::Updating) return;
    _state = State::Checking;
    fetchManifest();
}

void ResourcePack::update() {
    const State before = std::exchange(_state, State::Updating);
    if (before == State::Checking || before == State::Updating) return;  // goes on by itself
    post(whileAlive(this, [this] { _work->remote ? download() : fetchManifest(); }));
}

void ResourcePack::fetchManifest() {
    if (_work->address.empty()) return receiveManifest({}, Event::NoLocalManifest);
    auto request = make<HttpRequest>(_work->address);
    request->isDownload = true;
    request->onAnswer = whileAlive(this, [this](HttpRequest&, const HttpResponse& response) {
        if (!response.succeeded) return receiveManifest({}, Event::ManifestDownloadFailed);
        receiveManifest(readManifest(response.text()), Event::ManifestUnreadable);
    });
    send(request);
}

void ResourcePack::receiveManifest(std::optional<PackManifest> manifest, Event problem) {
    const bool isKnown = manifest.has_value();
    if (isKnown) _work->remote = std::move(manifest);
    if (_state == State::Updating) return isKnown ? download() : tell(State::Failed, problem);
    if (isKnown)
        _state = _work->remote->version == version() ? State::UpToDate : State::NeedsUpdate;
    else
        _state = State::Unchecked;
}

void ResourcePack::download() {
    Work& work = *_work;
    if (work.remote->version == version()) return tell(State::UpToDate, Event::AlreadyUpToDate);
    work.folder.prepare(*work.remote);
    work.missing = work.folder.missing(*work.remote);
    work.ready = work.remote->files.size() - work.missing.size();
    work.failed.clear();
    work.unpackingFailed = false;
    work.failuresInARow = 0;
    if (work.missing.empty()) return finish();
    for (int i = 0; i < mostDownloads; ++i) fetchNext();
}

void ResourcePack::fetchNext() {
    Work& work = *_work;
    // When as many in a row have failed as run in parallel, the server is to blame, not a file.
    if (work.missing.empty() || work.failuresInARow >= mostDownloads) return;
    std::string name = work.missing.back();
    work.missing.pop_back();
    ++work.running;

    auto settled = whileAlive(this, [this, name](Event outcome) { settle(name, outcome); });
    const PackManifest::File& file = work.remote->files[name];
    auto request = make<HttpRequest>(work.remote->package + toPercent(name, "./~"));
    request->isDownload = true;
    request->file = work.folder.downloadPath(name, file);
    request->onAnswer = whileAlive(this, [=, folder = work.folder](HttpRequest&, const HttpResponse& response) {
        constexpr int rangeNotSatisfiable = 416;  // nothing was left to download, or the file is wrong
        if (!response.succeeded && response.status != rangeNotSatisfiable) return settled(Event::Failed);
        runInBackground([=] { post([settled, outcome = folder.stage(name, file)] { settled(outcome); }); });
    });
    send(request);
}

void ResourcePack::settle(const std::string& name, Event outcome) {
    Work& work = *_work;
    --work.running;
    work.failuresInARow = outcome == Event::FileUpdated ? 0 : work.failuresInARow + 1;
    fetchNext();
    if (work.running == 0) post(whileAlive(this, [this] { finish(); }));

    if (outcome != Event::FileUpdated) work.failed.push_back(name);
    if (outcome == Event::UnpackingFailed) work.unpackingFailed = true;
    if (outcome == Event::FileUpdated)
        tell(State::Updating, outcome,
             100.f * static_cast<float>(++work.ready) / static_cast<float>(work.remote->files.size()));
}

void ResourcePack::finish() {
    Work& work = *_work;
    if (!work.failed.empty()) {
        logWarning("Resource pack %s lacks %zu files, such as %s", work.shipped.c_str(),
                   work.failed.size() + work.missing.size(), work.failed.front().c_str());
        return tell(State::Failed, work.unpackingFailed ? Event::UnpackingFailed : Event::Failed);
    }
    if (!work.folder.replace(*work.remote)) {
        logWarning("Resource pack %s cannot replace its files", work.shipped.c_str());
        return tell(State::Failed, Event::Failed);
    }
    work.local = work.remote;
    tell(State::UpToDate, Event::Finished);
}

// Must be the caller's last statement: the handler may release the pack.
void ResourcePack::tell(State state, Event event, float percent) {
    _state = state;
    notify(onEvent, event, percent);
}

}  // namespace engine
