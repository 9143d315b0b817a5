#include "server/Files.h"
#include <filesystem>
#include <fstream>
#include <sstream>
#include <unistd.h>

namespace server {

namespace fs = std::filesystem;

std::optional<std::string> readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file || fs::is_directory(path)) return {};
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

void writeFile(const std::string& path, const std::string& content) {
    fs::create_directories(fs::path(path).parent_path());
    const std::string part = path + "." + std::to_string(getpid()) + ".part";
    std::ofstream file(part, std::ios::binary);
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file << content;
    file.close();
    fs::rename(part, path);
}

bool staysInside(const std::string& path) {
    fs::path normal = fs::path(path).lexically_normal();
    return !path.empty() && normal == path && normal.is_relative() && *normal.begin() != "..";
}

std::string buildFolder() { return fs::read_symlink("/proc/self/exe").parent_path().parent_path() / ""; }

}  // namespace server
