// Runs the game on the desktop: in a window, or played by a script, which needs no window.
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
    std::string script;
    std::string server;                // the program that takes the place of the servers
    std::string serverData;            // where it stores players and their coins
    std::string day;                   // the weekday on the servers' clock, such as "wed"; "": today
    std::optional<double> chosenTime;  // from --clock
    bool hasSeed = false, isHeadless = false;
    bool isDataTemporary = false;  // the data folder is deleted at the end
    std::size_t line = 0;          // where the script goes on after a restart
    int device = 1;                // on which the script goes on
};

// The first seven are for the player: ./play --help explains them. The script ./play and restart() add the others.
constexpr option optionNames[] = {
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

template <class Number> bool readNumber(const std::string& text, Number& number) {
    const char* textEnd = text.data() + text.size();
    auto [numberEnd, error] = std::from_chars(text.data(), textEnd, number);
    const bool isNumber = error == std::errc() && numberEnd == textEnd;
    if (isNumber) return true;
    std::fprintf(stderr, "This is no number: %s\n", text.c_str());
    return false;
}

// getopt_long() has put the option's value into `optarg`.
bool readOption(int letter, Options& options) {
    switch (letter) {  // `optionNames` tells which option has which letter
    case 'h': options.isHeadless = true; return true;
    case 't': options.isDataTemporary = true; return true;
    case 'a': options.run.assets = optarg; return true;
    case 'p': options.server = optarg; return true;
    case 'w': options.serverData = optarg; return true;
    case 'd': options.run.data = optarg; return true;
    case 'y': options.day = optarg; return true;
    case 'f': options.script = optarg; return true;
    case 's': options.hasSeed = true; return readNumber(optarg, options.run.seed);
    case 'l': return readNumber(optarg, options.line);
    case 'v': return readNumber(optarg, options.device);
    case 'c': return readNumber(optarg, options.chosenTime.emplace());
    default: return false;
    }
}

// C functions need a null at the end. Valid until `words` changes.
std::vector<char*> toArgv(std::vector<std::string>& words) {
    std::vector<char*> argv;
    for (std::string& word : words) argv.push_back(word.data());
    argv.push_back(nullptr);
    return argv;
}

bool readOptions(std::vector<std::string> words, Options& options) {
    words.insert(words.begin(), "./play");  // getopt_long() expects the program's name first
    const int count = static_cast<int>(words.size());
    const std::vector<char*> argv = toArgv(words);
    auto nextOption = [&] { return getopt_long(count, argv.data(), /*shortopts=*/"", optionNames, /*index=*/nullptr); };
    constexpr int noMoreOptions = -1;
    for (int letter = nextOption(); letter != noMoreOptions; letter = nextOption())
        if (!readOption(letter, options)) return false;
    const bool isScriptMissing = options.isHeadless && options.script.empty();
    if (isScriptMissing) {
        std::fputs("--headless plays a script: add --script FILE.\n", stderr);
        return false;
    }
    const bool isAnythingLeft = optind != count;
    return !isAnythingLeft;
}

// The folder's last change, where a script's clock goes on: otherwise, it could start years before the save was
// written. Nullopt if the folder is empty.
std::optional<double> lastPlayed(const std::string& folder) {
    if (std::filesystem::is_empty(folder)) return {};
    const auto date = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(folder));
    return std::chrono::duration<double>(date.time_since_epoch()).count();
}

void storeLastPlayed(const std::string& folder) {
    const std::chrono::sys_time<std::chrono::seconds> now(std::chrono::seconds(std::llround(deviceTime())));
    std::error_code ignored;
    std::filesystem::last_write_time(folder, std::chrono::file_clock::from_sys(now), ignored);
}

// Without saving or running destructors, as a phone ends an app.
[[noreturn]] void exitAtOnce(int status) {
    std::fflush(nullptr);
    _exit(status);
}

[[noreturn]] void end(const Options& options, int status) {
    stopLocalServer();
    if (options.isDataTemporary)
        removeFolder(options.run.data);
    else if (!options.script.empty())
        storeLastPlayed(options.run.data);
    exitAtOnce(status);
}

// Called for each file and subfolder in the game's data folder, before the game starts: through a link there, it could
// change files elsewhere. Returns "" or what is wrong with it, such as "is a link": isSafe() prints this behind its
// path.
std::string findDanger(const std::filesystem::directory_entry& entry) {
    std::error_code error;
    if (entry.is_symlink(error)) return "is a link. The game could delete or overwrite files where it leads.";
    const std::uintmax_t names = entry.hard_link_count(error);  // the same file can have more names, in any folder
    const bool isShared = !error && names > 1 && entry.is_regular_file(error);
    if (isShared) return "is also a file elsewhere, which the game would change. Play in a copy of the folder.";
    const char* path = entry.path().c_str();
    // A folder may be closed to listing (R_OK), but not to opening a file whose name is known (X_OK). Then isSafe()
    // cannot see whether there are links in it, but the game could still follow one.
    const bool mayHideLinks = entry.is_directory(error) && access(path, R_OK) != 0 && access(path, X_OK) == 0;
    return mayHideLinks ? "cannot be listed, and may hide links." : "";
}

// If the folder is not safe, prints an error. Links in the data folder of a bug report could make the game change files
// elsewhere.
bool isSafe(const std::string& folder) {
    namespace fs = std::filesystem;
    std::error_code isMissing;  // no fault: the folder may not exist yet
    constexpr auto skipUnreadable = fs::directory_options::skip_permission_denied;
    for (const auto& entry : fs::recursive_directory_iterator(folder, skipUnreadable, isMissing)) {
        const std::string danger = findDanger(entry);
        if (danger.empty()) continue;
        std::fprintf(stderr, "%s %s\n", entry.path().c_str(), danger.c_str());
        return false;
    }
    return true;
}

// Locks the folder until the process ends: two games in it would overwrite each other's saves.
bool lockDataFolder(const std::string& folder) {
    namespace fs = std::filesystem;
    std::error_code ignored;
    const bool isNew = fs::create_directories(folder, ignored);
    if (isNew) fs::permissions(folder, fs::perms::owner_all, ignored);  // saves have the player's credentials
    // Never closed: that would end the lock of flock() below.
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle == -1) {
        std::fprintf(stderr, "The game cannot keep its data in %s: %s\n", folder.c_str(), std::strerror(errno));
        return false;
    }
    // Other errors do not count: some file systems have no locks.
    const bool isLockedByOther = flock(handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!isLockedByOther) return true;
    std::fprintf(stderr, "Another game is running in %s. Add --data FOLDER to play a second one.\n", folder.c_str());
    return false;
}

// For a script: ends the game as if it were killed. The new process goes on at `line`, with the same data, servers and
// time.
[[noreturn]] void restart(const Options& options, std::size_t line, int device) {
    std::ifstream commandLine("/proc/self/cmdline");
    std::vector<std::string> words;
    std::string word;
    // Leaves out what an earlier restart has added: this option and all that follow.
    constexpr const char* firstAddedOption = "--line";
    while (std::getline(commandLine, word, '\0') && word != firstAddedOption) words.push_back(word);
    char clock[32];
    std::snprintf(clock, sizeof clock, "%.6f", deviceTime());
    words.insert(words.end(), {"--line", std::to_string(line), "--clock", clock, "--data", options.run.data});
    words.insert(words.end(), {"--device", std::to_string(device), "--server-data", options.serverData});
    if (options.isDataTemporary) words.push_back("--temporary");

    std::fflush(nullptr);
    stopLocalServer();
    constexpr unsigned firstOwnFile = 3, lastFile = ~0u;  // 0 to 2 are the standard input and outputs
    close_range(firstOwnFile, lastFile, CLOSE_RANGE_CLOEXEC);
    execv("/proc/self/exe", toArgv(words).data());
    std::perror("The game cannot be restarted");
    _exit(1);
}

SteppedRun runOnDevice(const Options& options) {
    SteppedRun run = options.run;
    if (options.device > 1) run.data += "/device" + std::to_string(options.device);
    return run;
}

Options readOptionsOrExit(const std::vector<std::string>& words) {
    Options options;
    if (readOptions(words, options)) return options;
    std::fputs("./play --help tells the options.\n", stderr);
    exitAtOnce(/*status=*/1);
}

// Chooses the folders for the saves of the game and of its servers, and the time at which a script's clock starts. What
// the player has not given as an option is still empty here.
void prepareData(Options& options) {
    // Links in a data folder could make the game change files elsewhere. If the player has named no folder for the
    // servers, this checks nothing: they then get a subfolder of the game's own, which is checked below.
    if (!isSafe(options.serverData)) exitAtOnce(/*status=*/1);
    if (options.run.data.empty()) {
        options.run.data = makeTemporaryFolder();
        options.isDataTemporary = true;
    }
    const bool isUsable = lockDataFolder(options.run.data) && isSafe(options.run.data);
    // Another game may be using the folder. So this one ends without the usual clearing up, which would change it.
    if (!isUsable) exitAtOnce(/*status=*/1);
    // The clock goes on where the game was last played in this folder. In a new folder, it starts at a fixed date.
    const std::optional<double> startTime = options.chosenTime ? options.chosenTime : lastPlayed(options.run.data);
    if (startTime) options.run.clock = *startTime;
    // Only now, as the game's own folder may have been chosen above.
    if (options.serverData.empty()) options.serverData = options.run.data + "/servers";
}

void startServer(const Options& options) {
    if (options.server.empty()) return;
    // The server gives random ids to players. A script needs the same ones in each run; an empty seed makes them truly
    // random.
    const std::string seed = options.script.empty() ? "" : std::to_string(options.run.seed);
    if (!startLocalServer(options.server, {options.serverData, seed, options.day})) end(options, 1);
}

void setSdlHints() {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // lets Ctrl-C end the game at once
    // By default, SDL reports each touch also as a click, and each click as a touch: the game would see two fingers.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");   // else a phone's back button would end the game
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else SDL would cut long texts from an input method
}

void openWindow(const Options& options) {
    Application* app = Application::instance();
    if (!openView(app->title(), /*visible=*/true, app->glAttributes())) end(options, 1);
    setWindowIcon(app->icon());
    setFrameDrawer(drawView);
}

[[noreturn]] void runScript(Options options) {
    if (!options.isHeadless)
        setFrameDrawer([options] {
            drawView();
            waitForNextFrame();
            const bool isClosed = !processWindowEvents();
            if (isClosed) end(options, /*status=*/1);
        });
    // Otherwise, the same random numbers would come again after each restart.
    options.run.seed += static_cast<std::uint32_t>(options.line);
    if (!launch(runOnDevice(options))) end(options, 1);
    const auto restartAt = [&](std::size_t line, int device) { restart(options, line, device); };
    const Stage stage{options.run.data, options.serverData, options.run.seed, restartAt, options.device};
    const std::string fault = playScript(options.script, stage, options.line);
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    end(options, fault.empty() ? 0 : 1);
}

[[noreturn]] void runForPlayer(const Options& options) {
    setWritablePath(options.run.data);
    setStepped(false);  // follows the real clock
    if (options.chosenTime) shiftDeviceTime(*options.chosenTime - deviceTime());
    if (options.hasSeed) seedRandom(options.run.seed);
    if (!Application::instance()->launched()) end(options, 1);
    float secondsSinceLastFrame = 0;
    while (processWindowEvents()) {
        step(secondsSinceLastFrame);
        secondsSinceLastFrame = waitForNextFrame();
    }
    end(options, 0);
}

[[noreturn]] void run(const std::vector<std::string>& words) {
    reportCrashes();
    Options options = readOptionsOrExit(words);
    prepareData(options);
    startServer(options);
    setSdlHints();
    setAssetPath(options.run.assets);
    if (!options.isHeadless) openWindow(options);
    if (options.script.empty())
        runForPlayer(options);
    else
        runScript(options);
}

}  // namespace
}  // namespace engine

JAVA_EXPORT(void, run)(JNIEnv* env, jclass, jobjectArray options) { engine::run(engine::fromJava(env, options)); }
