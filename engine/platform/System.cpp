#include "engine/platform/System.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/View.h"
#include "engine/platform/Application.h"
#include "engine/platform/JavaExport.h"
#include "engine/platform/LocalServer.h"
#include <SDL.h>
#include <algorithm>
#include <cstring>
#include <fcntl.h>
#include <mutex>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace engine {

namespace {
std::vector<SystemRequest> requests;
}

// SDL waits until the box is closed, so each box gets a thread of its own.
void showMessageBox(const std::string& text, const std::string& title) {
    if (!isViewVisible()) {  // for tests, which look at systemRequests()
        requests.push_back({SystemRequest::Kind::MessageBox, text, title});
        return;
    }
    const std::string shownTitle = title.empty() ? Application::instance()->title() : title;
    auto showAndWait = [text, shownTitle] {
        static std::mutex oneAtATime;
        std::lock_guard lock(oneAtATime);
        if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, shownTitle.c_str(), text.c_str(), nullptr) != 0)
            logWarning("No message box (%s) for: %s", SDL_GetError(), text.c_str());
    };
    std::thread(showAndWait).detach();
}

// Waits until xdg-open has ended.
static bool runBrowser(std::string address) {
    std::string program = "xdg-open";
    char* arguments[] = {program.data(), address.data(), nullptr};
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
    pid_t child = 0;
    int status = -1;
    const bool isStarted = posix_spawnp(&child, program.c_str(), &files, nullptr, arguments, environ) == 0;
    if (isStarted) waitpid(child, &status, 0);
    posix_spawn_file_actions_destroy(&files);
    return status == 0;
}

static void openInBackground(const std::string& url) {
    auto openOrShow = [address = addressForBrowser(url)] {
        const bool isOpened = runBrowser(address);
        if (!isOpened) showMessageBox(address, "");
    };
    std::thread(openOrShow).detach();
}

bool openUrl(const std::string& url) {
    constexpr const char* schemes[] = {"http://", "https://", "market://"};  // the last one opens the app store
    const bool isAllowed = std::ranges::any_of(
        schemes, [&](const char* scheme) { return SDL_strncasecmp(url.c_str(), scheme, std::strlen(scheme)) == 0; });
    if (!isAllowed) {
        logWarning("This is no address to open: %s", url.c_str());
        return false;
    }
    if (!isViewVisible()) {  // for tests, which look at systemRequests()
        requests.push_back({SystemRequest::Kind::Url, url, ""});
        return true;
    }
    openInBackground(url);
    return true;
}

const std::vector<SystemRequest>& systemRequests() { return requests; }
void clearSystemRequests() { requests.clear(); }

}  // namespace engine

JAVA_EXPORT(void, showMessageBox)(JNIEnv* env, jclass, jstring text) {
    engine::post([text = engine::fromJava(env, text)] { engine::showMessageBox(text, ""); });
}
