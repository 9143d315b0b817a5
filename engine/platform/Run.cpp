// Runs the game on the desktop: in a window, or headless under a script.
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/io/TemporaryFolder.h"
#include "engine/platform/Application.h"
#include "engine/platform/CrashReport.h"
#include "engine/platform/JavaExport.h"
#include "engine/platform/LocalServer.h"
#include "engine/platform/Script.h"
#include "engine/platform/Window.h"
#include <SDL.h>
#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <getopt.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

namespace {

struct Options {
    SteppedRun run;
    std::string script, server, serverData, day;
    std::optional<double> clock;
    bool seeded = false, headless = false;
    bool dataIsTemporary = false;
    std::size_t line = 0;  // where the script goes on after a restart
    int device = 1;        // the device on which the script continues
};

// ./play --help explains the first seven. The others are internal: the launcher and restart() pass them.
constexpr option names[] = {
    {"headless", no_argument, nullptr, 'h'},
    {"data", required_argument, nullptr, 'd'},
    {"day", required_argument, nullptr, 'y'},
    {"clock", required_argument, nullptr, 'c'},
    {"seed", required_argument, nullptr, 's'},
    {"script", required_argument, nullptr, 'f'},
    {"server-data", required_argument, nullptr, 'w'},
    {"assets", required_argument, nullptr, 'a'},
    {"line", required_argument, nullptr, 'l'},
    {"device", required_argument, nullptr, 'v'},
    {"temporary", no_argument, nullptr, 't'},
    {"server", required_argument, nullptr, 'p'},
    {},
};

template <class Number> bool read(const std::string& text, Number& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc() && end == text.data() + text.size()) return true;
    std::fprintf(stderr, "This is no number: %s\n", text.c_str());
    return false;
}

bool readOption(int name, Options& options) {
    switch (name) {
    case 'h': return options.headless = true;
    case 't': return options.dataIsTemporary = true;
    case 'a': options.run.assets = optarg; return true;
    case 'p': options.server = optarg; return true;
    case 'w': options.serverData = optarg; return true;
    case 'd': options.run.data = optarg; return true;
    case 'y': options.day = optarg; return true;
    case 'f': options.script = optarg; return true;
    case 's': return options.seeded = read(optarg, options.run.seed);
    case 'l': return read(optarg, options.line);
    case 'v': return read(optarg, options.device);
    case 'c': return read(optarg, options.clock.emplace());
    default: return false;
    }
}

bool readOptions(std::vector<std::string> words, Options& options) {
    words.insert(words.begin(), "./play");
    std::vector<char*> arguments;
    for (auto& word : words) arguments.push_back(word.data());
    int count = static_cast<int>(arguments.size());
    for (int name; (name = getopt_long(count, arguments.data(), "", names, nullptr)) != -1;)
        if (!readOption(name, options)) return false;
    if (options.headless && options.script.empty())
        std::fputs("--headless plays a script: add --script FILE.\n", stderr);
    return optind == count && (!options.headless || !options.script.empty());
}

// When the game in the folder was last played, by the folder's modification time: a window leaves the real time there,
// a script its own. A script that goes on with a save begins at that time, not years before.
double lastPlayed(const std::string& folder, double forNewPlayer) {
    if (std::filesystem::is_empty(folder)) return forNewPlayer;
    const auto date = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(folder));
    return std::chrono::duration<double>(date.time_since_epoch()).count();
}

void noteLastPlayed(const std::string& folder) {
    const std::chrono::sys_time<std::chrono::seconds> now(std::chrono::seconds(std::llround(deviceTime())));
    std::error_code ignored;
    std::filesystem::last_write_time(folder, std::chrono::file_clock::from_sys(now), ignored);
}

// Exits as the system kills an app: without saving or running destructors.
[[noreturn]] void end(const Options& options, int status) {
    stopLocalServer();
    if (options.dataIsTemporary)
        removeFolder(options.run.data);
    else if (!options.script.empty())
        noteLastPlayed(options.run.data);
    std::fflush(nullptr);
    _exit(status);
}

// A link in the folder, as one from a bug report may have; "" if there is none.
std::string findLink(const std::string& folder) {
    namespace fs = std::filesystem;
    for (const auto& entry : fs::recursive_directory_iterator(folder, fs::directory_options::skip_permission_denied))
        if (entry.is_symlink()) return entry.path();
    return "";
}

// Locks the data folder until the process ends, or tells why that fails. Two games in one folder would overwrite each
// other's saves.
bool claim(const std::string& folder) {
    namespace fs = std::filesystem;
    std::error_code ignored;
    if (fs::create_directories(folder, ignored))  // the save holds the player's token
        fs::permissions(folder, fs::perms::owner_all, ignored);
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle == -1) {
        std::fprintf(stderr, "The game cannot keep its data in %s: %s\n", folder.c_str(), std::strerror(errno));
        return false;
    }
    if (flock(handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        std::fprintf(stderr, "Another game is running in %s. Add --data FOLDER to play a second one.\n",
                     folder.c_str());
        return false;
    }
    const std::string link = findLink(folder);
    if (link.empty()) return true;
    std::fprintf(stderr, "%s is a link. The game could delete or overwrite files where it leads.\n", link.c_str());
    return false;
}

// Kills the process and starts it anew, with the same folder, servers and clock, at that line of the script.
[[noreturn]] void restart(const Options& options, std::size_t line, int device) {
    std::ifstream file("/proc/self/cmdline");
    std::vector<std::string> words;
    for (std::string word; std::getline(file, word, '\0') && word != "--line";) words.push_back(word);
    char clock[32];
    std::snprintf(clock, sizeof clock, "%.6f", deviceTime());
    words.insert(words.end(), {"--line", std::to_string(line), "--clock", clock, "--data", options.run.data});
    words.insert(words.end(), {"--device", std::to_string(device), "--server-data", options.serverData});
    if (options.dataIsTemporary) words.push_back("--temporary");

    std::vector<char*> arguments;
    for (auto& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    std::fflush(nullptr);
    stopLocalServer();
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
    execv("/proc/self/exe", arguments.data());
    std::perror("The game cannot be restarted");
    _exit(1);
}

// A script's other devices have their data in subfolders of the first one's.
SteppedRun runOnDevice(const Options& options) {
    SteppedRun run = options.run;
    if (options.device > 1) run.data += "/device" + std::to_string(options.device);
    return run;
}

[[noreturn]] void run(const std::vector<std::string>& words) {
    reportCrashes();
    Options options;
    if (!readOptions(words, options)) {
        std::fputs("./play --help tells the options.\n", stderr);
        end({}, 1);
    }
    if (options.run.data.empty()) {
        options.run.data = makeTemporaryFolder();
        options.dataIsTemporary = true;
    }
    if (!claim(options.run.data)) end({}, 1);
    options.run.clock = options.clock ? *options.clock : lastPlayed(options.run.data, options.run.clock);
    if (options.serverData.empty()) options.serverData = options.run.data + "/servers";
    std::string seed = options.script.empty() ? "" : std::to_string(options.run.seed);
    if (!options.server.empty() && !startLocalServer(options.server, {options.serverData, seed, options.day}))
        end(options, 1);

    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl-C ends the game at once
    // One event for each touch and each click. Android would also report the mouse as a finger, and both would pinch.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait");       // else a phone turns every window that can be resized
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // a key like others, instead of the game's end
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");

    setAssetPath(options.run.assets);
    Application* app = Application::instance();
    if (!options.headless) {
        if (!openView(app->title(), true, app->glAttributes())) end(options, 1);
        setWindowIcon(app->icon());
        setFrameDrawer(drawView);
    }
    if (!options.script.empty()) {
        if (!options.headless)
            setFrameDrawer([=] {
                drawView();
                waitForNextFrame();
                if (!takeWindowEvents()) end(options, 1);
            });
        // The random sequence differs after a restart.
        options.run.seed += static_cast<std::uint32_t>(options.line);
        if (!launch(runOnDevice(options))) end(options, 1);
        const auto restartAt = [&](std::size_t line, int device) { restart(options, line, device); };
        const Stage stage{options.run.data, options.serverData, options.run.seed, restartAt, options.device};
        const std::string fault = playScript(options.script, stage, options.line);
        if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
        end(options, !fault.empty());
    }
    setWritablePath(options.run.data);
    setStepped(false);
    if (options.clock) shiftDeviceTime(*options.clock - deviceTime());
    if (options.seeded) seedRandom(options.run.seed);
    if (!app->launched()) end(options, 1);
    for (float seconds = 0; takeWindowEvents(); seconds = waitForNextFrame()) step(seconds);
    end(options, 0);
}

}  // namespace
}  // namespace engine

JAVA_EXPORT(void, run)(JNIEnv* env, jclass, jobjectArray options) { engine::run(engine::fromJava(env, options)); }
