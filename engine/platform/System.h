#pragma once
#include <string>
#include <vector>

namespace engine {

// The system's own message box; the game goes on behind it.
void showMessageBox(const std::string& text, const std::string& title);
// Opens an address outside the game: http, https and the store's scheme only. False for anything else. Where no browser
// opens it, a message box tells the address.
bool openUrl(const std::string& url);

// A message box or URL that a headless run has recorded instead of showing it.
struct SystemRequest {
    enum class Kind { MessageBox, Url } kind;
    std::string text, title;
};
const std::vector<SystemRequest>& systemRequests();
void clearSystemRequests();

}  // namespace engine
