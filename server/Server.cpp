#include "server/Server.h"
#include "server/Files.h"
#include "server/FolderLock.h"
#include "server/GameApi.h"
#include "server/Lines.h"
#include "server/Packs.h"
#include "server/Pages.h"
#include <algorithm>
#include <fstream>
#include <functional>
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
    writeLog(request);
    const std::size_t question = request.path.find('?');
    const std::string path = fromPercent(request.path.substr(0, question)),
                      query = question == std::string::npos ? "" : request.path.substr(question + 1),
                      form = request.method == "POST" ? request.body : query;
    carryOutLate(request);

    const std::string fault = _control.takeFault(path);
    if (fault == "refuse") return {200, R"({"sc":1})"};
    if (fault == "page") return {200, *answerPage("news")};
    if (int status = std::atoi(fault.c_str())) return {status, "This goes wrong on purpose."};
    if (fault == "late") return keepForLater(_control.timeAt(request.time), path, form);
    if (fault == "twice") find(request, path, readForm(form));

    std::optional<std::string> body = find(request, path, readForm(form));
    if (!body) return {404, "There is no " + path};
    if (fault == "silent") return {0};
    if (fault == "empty") body->clear();
    if (fault == "cut") body->resize(body->size() / 2);
    return {200, *body};
} catch (const std::exception& error) { return {500, error.what()}; }

// Requests that take effect later: the time, and then the path and the form.
static const char* const lateFile = "late.txt";

Response Server::keepForLater(std::time_t now, const std::string& path, const std::string& form) const {
    constexpr int seconds = 40;
    Lines late = readLines(_folders.state + lateFile);
    late.emplace_back(std::to_string(now + seconds), path + " " + form);
    writeLines(_folders.state + lateFile, late);
    return {0};
}

void Server::carryOutLate(const Request& next) const {
    Lines late = readLines(_folders.state + lateFile);
    const std::time_t now = _control.timeAt(next.time);
    auto due = std::stable_partition(late.begin(), late.end(),
                                     [now](auto& line) { return std::atol(line.first.c_str()) > now; });
    if (due == late.end()) return;
    for (auto line = due; line != late.end(); ++line) {
        const std::size_t space = line->second.find(' ');
        try {
            find(next, line->second.substr(0, space), readForm(line->second.substr(space + 1)));
        } catch (const std::exception&) {}  // nobody waits for its answer any more
    }
    late.erase(due, late.end());
    writeLines(_folders.state + lateFile, late);
}

std::optional<std::string> Server::find(const Request& request, const std::string& path, const Fields& fields) const {
    if (path == "/api/nst") return tellTime(request.time);
    if (path.starts_with("/api/")) return answerGame(path, fields, _cipher, _players, _control.timeAt(request.time));
    if (path == "/yie/ld/nad") return answerAd(fields.at("zoneid"), request.host);

    using Name = const std::string&;
    const auto readInside = [](Name folder, Name file) {
        return staysInside(file) ? readFile(folder + file) : std::nullopt;
    };
    const std::pair<std::string, std::function<std::optional<std::string>(Name)>> folders[] = {
        {"/prd/json/",
         [&](Name file) {
             auto published = readInside(_folders.state + "tables/", file);
             return published ? published : readInside(_folders.masterData, file);
         }},
        {"/prd/packs/",
         [&](Name file) {
             return answerPack(file, _folders.assets, "https://" + request.host + "/prd/packs/",
                               _control.packVersion());
         }},
        {"/s/", [&](Name file) { return readInside(_folders.state + "cloud/", file); }},
        {"/page/", answerPage},
        {"/ad/", [&](Name file) { return answerAdFile(file, _folders.assets); }},
    };
    for (auto& [folder, answer] : folders)
        if (path.starts_with(folder)) return answer(path.substr(folder.size()));
    return {};
}

std::string Server::tellTime(std::time_t time) const {
    if (_control.maintenance()) return R"({"mn":1})";
    return R"({"mn":0,"st":")" + _cipher.encrypt(std::to_string(_control.timeAt(time))) + "\"}";
}

// Logs the request without what gives access to coins or saves: some fields, and the names in the cloud storage.
void Server::writeLog(const Request& request) const {
    constexpr const char *secrets[] = {"td=", "erd=", "dl="}, *storage = "/s/";
    std::istringstream fields(request.path.starts_with(storage) ? storage : request.path);
    std::string asked;
    std::getline(fields, asked, '&');
    for (std::string field; std::getline(fields, field, '&');)
        if (std::ranges::none_of(secrets, [&](auto* secret) { return field.starts_with(secret); }))
            asked += "&" + field;
    std::ofstream log(_folders.state + "log.txt", std::ios::app);
    log << formatTime(request.time) << " " << request.method << " " << asked << "\n";
}

}  // namespace server
