#pragma once
#include <string>
#include <vector>

namespace engine {

// The game continues behind the box.
void showMessageBox(const std::string& text, const std::string& title);
// Opens an address outside the game, usually in a browser. If that fails, a message box shows the address. Returns
// false, and does nothing, unless the address begins with http, https or the scheme of the app store.
bool openUrl(const std::string& url);

// For tests, which have no window: a message box or an address that the game wanted to open.
struct SystemRequest {
    enum class Kind { MessageBox, Url } kind;
    std::string text, title;
};
const std::vector<SystemRequest>& systemRequests();  // since the last clearSystemRequests()
void clearSystemRequests();

}  // namespace engine
