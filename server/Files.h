#pragma once
#include <optional>
#include <string>

namespace server {

std::optional<std::string> readFile(const std::string& path);
// In one step, so that another program reads either the old content or the new. Also creates the file's folder.
void writeFile(const std::string& path, const std::string& content);
// Whether a relative path stays inside the folder to which it is appended: "a/b" does, "../a" does not. Check the paths
// in requests with this function.
bool staysInside(const std::string& path);
std::string buildFolder();  // the folder of the whole build, in which this program is; ends in "/"

}  // namespace server
