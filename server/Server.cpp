#include "server/Server.h"
#include "server/Files.h"
#include "server/FolderLock.h"
#include "server/GameApi.h"
#include "server/Lines.h"
#include "server/Packs.h"
#include "server/Pages.h"
#include <algorithm>
#include <fstream>
#include <sstream>

namespace server {

namespace {

Cipher readCipher(const std::string& assets) {
    Lines settings = readLines(assets + "settings.txt");
    return {find(settings, "api_aes_key"), find(settings, "api_aes_iv")};
}

}  // namespace

Server::Server(Folders folders, const std::string& seed)
    : _folders(std::move(folders)), _cipher(readCipher(_folders.assets)), _players(_folders.state, seed),
      _control(_folders.state) {}

Response Server::answer(const Request& request) try {
    FolderLock lock(_folders.state);
    logRequest(request);
    const std::size_t questionMark = request.path.find('?');
    const std::string path = fromPercent(request.path.substr(0, questionMark));
    const std::string query = questionMark == std::string::npos ? "" : request.path.substr(questionMark + 1);
    const std::string form = request.method == "POST" ? request.body : query;
    handlePostponedRequests(request);

    // These faults keep the request from being carried out.
    const std::string fault = _control.takeFault(path);
    const int faultyStatus = std::atoi(fault.c_str());
    if (fault == "refuse") return {200, R"({"sc":1})"};
    if (fault == "page") return {200, *answerPage("news")};
    if (faultyStatus != 0) return {faultyStatus, "This goes wrong on purpose."};
    if (fault == "late") {
        storeRequestForLater(_control.serverTimeAt(request.time), path, form);
        return {0};
    }

    if (fault == "twice") handleRequest(request, path, readForm(form));
    std::optional<std::string> body = handleRequest(request, path, readForm(form));
    if (!body) return {404, "There is no " + path};

    // With these faults, the request is carried out, but its answer is lost, or a part of it.
    if (fault == "silent") return {0};
    if (fault == "empty") body->clear();
    if (fault == "cut") body->resize(body->size() / 2);
    return {200, *body};
} catch (const std::exception& error) { return {500, error.what()}; }

// ---- Requests that are carried out only later ----

// Each line has the time at which to carry out a request: "1600000000 = /api/sp a=1&b=2".
static const char* const postponedFile = "late.txt";

void Server::storeRequestForLater(std::time_t now, const std::string& path, const std::string& form) const {
    constexpr int delay = 40;  // seconds
    Lines postponed = readLines(_folders.state + postponedFile);
    postponed.emplace_back(std::to_string(now + delay), path + " " + form);
    writeLines(_folders.state + postponedFile, postponed);
}

// Called for each request, as the server has no clock of its own.
void Server::handlePostponedRequests(const Request& currentRequest) const {
    Lines postponed = readLines(_folders.state + postponedFile);
    const std::time_t now = _control.serverTimeAt(currentRequest.time);
    auto isNotDue = [now](const auto& line) { return std::atol(line.first.c_str()) > now; };
    const auto firstDue = std::stable_partition(postponed.begin(), postponed.end(), isNotDue);
    if (firstDue == postponed.end()) return;
    for (auto line = firstDue; line != postponed.end(); ++line) {
        const std::size_t space = line->second.find(' ');
        const std::string path = line->second.substr(0, space), form = line->second.substr(space + 1);
        try {
            handleRequest(currentRequest, path, readForm(form));
        } catch (const std::exception&) {}  // nobody waits for the answer
    }
    postponed.erase(firstDue, postponed.end());
    writeLines(_folders.state + postponedFile, postponed);
}

// ---- Answers ----

static std::optional<std::string> readInside(const std::string& folder, const std::string& file) {
    return staysInside(file) ? readFile(folder + file) : std::nullopt;
}

std::optional<std::string> Server::handleRequest(const Request& request, const std::string& path,
                                                 const Fields& fields) const {
    if (path == "/api/nst") return answerTime(request.time);
    if (path.starts_with("/api/"))
        return answerGame(path, fields, _cipher, _players, _control.serverTimeAt(request.time));
    if (path == "/yie/ld/nad") return answerAd(fields.at("zoneid"), request.host);

    const auto fileIn = [&path](const std::string& folder) {
        return path.starts_with(folder) ? std::optional(path.substr(folder.size())) : std::nullopt;
    };
    const std::string packs = "/prd/packs/";
    if (const auto file = fileIn(packs))
        return answerPack(*file, _folders.assets, "https://" + request.host + packs, _control.resourcePackVersion());
    if (const auto file = fileIn("/prd/json/")) return readMasterData(*file);
    if (const auto file = fileIn("/s/")) return readInside(_folders.state + "cloud/", *file);
    if (const auto page = fileIn("/page/")) return answerPage(*page);
    if (const auto file = fileIn("/ad/")) return answerAdFile(*file, _folders.assets);
    return {};
}

std::string Server::answerTime(std::time_t time) const {
    if (_control.isInMaintenance()) return R"({"mn":1})";
    return R"({"mn":0,"st":")" + _cipher.encrypt(std::to_string(_control.serverTimeAt(time))) + "\"}";
}

// Archives in `tables/` come first, to try new tables without a build.
std::optional<std::string> Server::readMasterData(const std::string& file) const {
    const std::optional<std::string> replacement = readInside(_folders.state + "tables/", file);
    return replacement ? replacement : readInside(_folders.masterData, file);
}

// Leaves out what would let a reader of the log spend a player's coins or take over a save.
void Server::logRequest(const Request& request) const {
    constexpr const char* secretFields[] = {"td=", "erd=", "dl="};
    constexpr const char* storage = "/s/";
    const bool isForStorage = request.path.starts_with(storage);
    std::istringstream parts(isForStorage ? storage : request.path);
    std::string loggedPath;
    std::getline(parts, loggedPath, '&');
    for (std::string field; std::getline(parts, field, '&');) {
        const bool isSecret = std::ranges::any_of(secretFields, [&](auto* name) { return field.starts_with(name); });
        if (!isSecret) loggedPath += "&" + field;
    }
    std::ofstream log(_folders.state + "log.txt", std::ios::app);
    log << formatTime(request.time) << " " << request.method << " " << loggedPath << "\n";
}

}  // namespace server
