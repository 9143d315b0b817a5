#include "server/Packs.h"
#include "server/Cipher.h"
#include "server/Lines.h"
#include <algorithm>
#include <filesystem>
#include <fnmatch.h>
#include <picojson.h>
#include <sstream>

namespace server {

namespace fs = std::filesystem;
using picojson::value;

namespace {

class Pack {
public:
    Pack(const std::string& name, const std::string& patterns) : _name(name) {
        std::istringstream words(patterns);
        for (std::string pattern; words >> pattern;) _patterns.push_back(pattern);
    }

    bool holds(const std::string& file) const {
        return staysInside(file) && std::any_of(_patterns.begin(), _patterns.end(), [&](auto& pattern) {
                   return fnmatch(pattern.c_str(), file.c_str(), FNM_PATHNAME) == 0;
               });
    }

    std::string manifest(const std::string& assets, const std::string& address, const std::string& version) const {
        picojson::object files;
        for (auto& entry : fs::recursive_directory_iterator(assets)) {
            std::string file = entry.path().lexically_relative(assets);
            if (!entry.is_regular_file() || !holds(file)) continue;
            std::string content = readFile(entry.path()).value_or("");
            files[file] = value(picojson::object{{"size", value(static_cast<double>(content.size()))},
                                                 {"sha256", value(sha256(content))}});
        }
        return value(picojson::object{{"version", value(version)},
                                      {"package", value(address + version + "/" + _name + "/")},
                                      {"manifest", value(address + _name + ".manifest")},
                                      {"files", value(files)}})
            .serialize();
    }

private:
    std::string _name;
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
        std::string file = path.substr(folder.size());
        return pack.holds(file) ? readFile(assets + file) : std::nullopt;
    }
    return {};
}

}  // namespace server
