#pragma once
#include <string>
#include <vector>

namespace engine {

// The game continues behind the box.
void showMessageBox(const std::string& text, const std::string& title);
// Usually in a browser. If that fails, a message box shows the address. False if the address does not begin with http,
// https or the scheme of the app store.
bool openUrl(const std::string& url);

// For tests, which have no window: what the game wanted to show or open.
struct SystemRequest {
    enum class Kind { MessageBox, Url } kind;
    std::string text, title;
};
const std::vector<SystemRequest>& systemRequests();  // since the last clearSystemRequests()
void clearSystemRequests();

}  // namespace engine
