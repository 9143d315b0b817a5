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

// A resource pack: the assets whose names match its patterns, and all files in its own folder "download/NAME/".
class Pack {
public:
    Pack(const std::string& name, const std::string& patterns) : _name(name), _ownFolder("download/" + name + "/") {
        std::istringstream words(patterns);
        for (std::string pattern; words >> pattern;) _patterns.push_back(pattern);
    }

    std::optional<std::string> read(const std::string& assets, const std::string& file) const {
        if (!staysInside(file)) return {};
        const std::string folder = matches(file) ? assets : assets + _ownFolder;
        return readFile(folder + file);
    }

    // `version` is followed by a hash of the pack's files: the game downloads a changed pack again.
    std::string manifest(const std::string& assets, const std::string& address, const std::string& version) const {
        picojson::object files;
        for (const std::string& file : list(assets)) {
            const auto content = read(assets, file);
            if (!content) continue;
            files[file] = value(picojson::object{{"size", value(static_cast<double>(content->size()))},
                                                 {"sha256", value(sha256(*content))}});
        }
        const std::string fullVersion = version + "." + sha256(value(files).serialize()).substr(0, 6);
        return value(picojson::object{{"version", value(fullVersion)},
                                      {"package", value(address + version + "/" + _name + "/")},
                                      {"manifest", value(address + _name + ".manifest")},
                                      {"files", value(files)}})
            .serialize();
    }

private:
    // Lists the files of this resource pack. The game asks for the lists of all packs at each start. So to be quick,
    // this does not search all assets, but only the pack's own folder and those that its patterns name.
    std::set<std::string> list(const std::string& assets) const {
        std::set<std::string> files;
        std::error_code isMissing;  // a missing folder counts as empty
        const std::string ownFolder = assets + _ownFolder;
        for (const auto& entry : fs::recursive_directory_iterator(ownFolder, isMissing))
            if (entry.is_regular_file()) files.insert(entry.path().native().substr(ownFolder.size()));
        for (const std::string& pattern : _patterns) {
            const std::string folder = assets + pattern.substr(0, pattern.rfind('/') + 1);
            for (const auto& entry : fs::directory_iterator(folder, isMissing)) {
                const std::string file = entry.path().native().substr(assets.size());
                if (matches(file) && entry.is_regular_file()) files.insert(file);
            }
        }
        return files;
    }

    bool matches(const std::string& file) const {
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
