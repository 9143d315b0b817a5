#include "server/Packs.h"
#include "server/Cipher.h"
#include "server/Files.h"
#include "server/Lines.h"
#include <algorithm>
#include <filesystem>
#include <fnmatch.h>
#include <picojson.h>
#include <set>
#include <sstream>

namespace server {

namespace fs = std::filesystem;
using picojson::value;

namespace {

class Pack {
public:
    Pack(const std::string& name, const std::string& patterns) : _name(name), _ownFolder("download/" + name + "/") {
        std::istringstream words(patterns);
        for (std::string pattern; words >> pattern;) _patterns.push_back(pattern);
    }

    // Reads a file of the pack: one of the app's assets that the pack names, or else one from the pack's own folder.
    std::optional<std::string> read(const std::string& assets, const std::string& file) const {
        if (!staysInside(file)) return {};
        return readFile(assets + (names(file) ? "" : _ownFolder) + file);
    }

    // The version includes a hash of the content, so that a game that already has the pack fetches an author's changes.
    std::string manifest(const std::string& assets, const std::string& address, const std::string& version) const {
        picojson::object files;
        for (const std::string& file : list(assets)) {
            const auto content = read(assets, file);
            if (!content) continue;
            files[file] = value(picojson::object{{"size", value(static_cast<double>(content->size()))},
                                                 {"sha256", value(sha256(*content))}});
        }
        const std::string edition = version + "." + sha256(value(files).serialize()).substr(0, 6);
        return value(picojson::object{{"version", value(edition)},
                                      {"package", value(address + version + "/" + _name + "/")},
                                      {"manifest", value(address + _name + ".manifest")},
                                      {"files", value(files)}})
            .serialize();
    }

private:
    // Looks only into the folders that may have some: a game asks for all packs whenever it starts.
    std::set<std::string> list(const std::string& assets) const {
        std::set<std::string> files;
        std::error_code missing;  // not each pack has a folder of its own
        const std::string own = assets + _ownFolder;
        for (auto& entry : fs::recursive_directory_iterator(own, missing))
            if (entry.is_regular_file()) files.insert(entry.path().native().substr(own.size()));
        for (const std::string& pattern : _patterns)
            for (auto& entry : fs::directory_iterator(assets + pattern.substr(0, pattern.rfind('/') + 1), missing))
                if (const std::string file = entry.path().native().substr(assets.size());
                    names(file) && entry.is_regular_file())
                    files.insert(file);
        return files;
    }

    bool names(const std::string& file) const {
        return std::ranges::any_of(
            _patterns, [&](auto& pattern) { return fnmatch(pattern.c_str(), file.c_str(), FNM_PATHNAME) == 0; });
    }

    std::string _name, _ownFolder;
    std::vector<std::string> _patterns;
};

}  // namespace

std::optional<std::string> answerPack(const std::string& path, const std::string& assets, const std::string& address,
                                      const std::string& version) {
    for (auto& [name, patterns] : readLines(assets + "packs.txt")) {
        if (name.empty()) continue;
        Pack pack(name, patterns);
        if (path == name + ".manifest") return pack.manifest(assets, address, version);
        const std::string folder = version + "/" + name + "/";
        if (!path.starts_with(folder)) continue;
        return pack.read(assets, path.substr(folder.size()));
    }
    return {};
}

}  // namespace server
