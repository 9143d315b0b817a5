// Runs the game on the desktop: in a window, or headless under a script.
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/platform/Application.h"
#include "engine/platform/Driver.h"
#include "engine/platform/JavaExport.h"
#include "engine/platform/LocalServer.h"
#include "engine/platform/RandomPlayer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include <SDL.h>
#include <algorithm>
#include <charconv>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <getopt.h>
#include <sstream>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

namespace {

struct Options {
    SteppedRun run;
    std::string script, server, serverData, day;
    bool seeded = false, headless = false;
    bool dataIsTemporary = false;
    std::size_t line = 0;  // where the script goes on after a restart
    int device = 1;        // the device on which the script continues
};

constexpr const char* usage = R"(Options:
  --headless     without a display or a sound card, as fast as it goes; needs a script
  --data FOLDER  where the game keeps what it writes; a headless run takes a new one
  --day DAY      puts the servers' clock forward to the next mon, tue, wed, thu, fri, sat or sun
  --seed N       lets chance repeat itself
  --script FILE  plays the game line by line
  --server-data FOLDER
                 where the game's servers keep what they know; two devices may share it
)";

// The last six options are internal: the launcher and restart() pass them.
constexpr option names[] = {
    {"headless", no_argument, nullptr, 'h'},     {"data", required_argument, nullptr, 'd'},
    {"day", required_argument, nullptr, 'y'},    {"seed", required_argument, nullptr, 's'},
    {"script", required_argument, nullptr, 'f'}, {"server-data", required_argument, nullptr, 'w'},
    {"assets", required_argument, nullptr, 'a'}, {"line", required_argument, nullptr, 'l'},
    {"clock", required_argument, nullptr, 'c'},  {"device", required_argument, nullptr, 'v'},
    {"temporary", no_argument, nullptr, 't'},    {"server", required_argument, nullptr, 'p'},
    {"help", no_argument, nullptr, '?'},         {},
};

template <class Number> bool read(std::string_view text, Number& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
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
    case 'c': return read(optarg, options.run.clock);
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
    return optind == count && (!options.headless || !options.script.empty());
}

// Exits as the system kills an app: without saving or running destructors.
[[noreturn]] void end(const Options& options, int status) {
    stopLocalServer();
    if (options.dataIsTemporary) removeFolder(options.run.data);
    std::fflush(nullptr);
    _exit(status);
}

// Locks the data folder until the process ends. Two games in one folder would overwrite each other's saves.
bool claim(const std::string& folder) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    return flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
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

struct ScriptLine {
    std::string place, text;  // "first_turn.txt:3", "tap //btn_start"
    std::size_t first = 0;    // the first of the lines that a "repeat" plays again
};

// Appends a script's lines. "play FILE" includes another script from the same folder; "repeat FILE until NODE" is
// preceded by that file's lines. Returns a missing file's name, or "".
std::string readScript(const std::filesystem::path& file, std::vector<ScriptLine>& lines) {
    std::ifstream script(file);
    if (!script) return file;
    std::string text;
    for (int number = 1; std::getline(script, text); ++number) {
        if (text.starts_with('#')) continue;
        text.resize(std::min(text.find(" #"), text.size()));
        text.resize(text.find_last_not_of(" \t\r") + 1);
        if (text.empty()) continue;
        const ScriptLine line{file.string() + ":" + std::to_string(number), text, lines.size()};
        std::string command, other;
        std::istringstream(text) >> command >> other;
        if (command == "play" || command == "repeat")
            if (auto missing = readScript(file.parent_path() / other, lines); !missing.empty()) return missing;
        if (command != "play") lines.push_back(line);
    }
    return "";
}

// Replaces the server's control file with this one line.
void controlServers(const Options& options, const std::string& line) {
    writeFile(options.serverData + "/control.txt", line + "\n");
}

// A script's other devices have their data in subfolders of the first one's.
SteppedRun runOnDevice(const Options& options) {
    SteppedRun run = options.run;
    if (options.device > 1) run.data += "/device" + std::to_string(options.device);
    return run;
}

// Notes are files, so that they outlive a restart.
std::string noteFile(const Options& options, const std::string& name) { return options.run.data + "/note_" + name; }

// "code //NEW_code" stores that node's text as the note "code". Returns what went wrong, or "".
std::string takeNote(const Options& options, Driver& player, const std::string& words) {
    const std::string name = words.substr(0, words.find(' ')), path = words.substr(words.find(' ') + 1);
    if (!player.see(path)) return player.error();
    auto* text = find<Text>(runningScene(), path);
    return text && writeFile(noteFile(options, name), text->text()) ? "" : path + " cannot be written down";
}

// Replaces a "$code" at the end of a line with the note of that name.
std::string withNote(const Options& options, const std::string& line) {
    const auto at = line.rfind(" $");
    if (at == line.npos) return line;
    std::ifstream file(noteFile(options, line.substr(at + 2)));
    std::string note;
    return std::getline(file, note) ? line.substr(0, at + 1) + note : line;
}

// Returns what went wrong, and leaves a screenshot of it in the data folder.
std::string playAtRandom(const Options& options, double seconds) {
    RandomPlayer player(options.run.seed, [&](const std::string& fault) { controlServers(options, fault); });
    std::string fault = player.play(seconds);
    if (!fault.empty()) Driver().picture(options.run.data + "/fault.png");
    return fault;
}

// The target that follows "until" in a "repeat" line.
Driver::Target goalOf(const std::string& repeat) {
    std::istringstream words(repeat);
    Driver::Target goal;
    for (std::string word; words >> word && word != "until";) {}
    std::getline(words >> goal.path >> std::ws, goal.words);
    return goal;
}

int playScript(const Options& options) {
    auto stop = [](const std::string& where, const std::string& why) {
        std::fprintf(stderr, "%s: %s\n", where.c_str(), why.c_str());
        return 1;
    };
    std::vector<ScriptLine> lines;
    if (auto missing = readScript(options.script, lines); !missing.empty()) return stop(missing, "cannot be read");
    Driver player;
    constexpr int mostRounds = 20;
    std::vector<int> rounds(lines.size());
    for (std::size_t next = options.line; next < lines.size();) {
        int& round = rounds[next];
        const auto& [place, text, first] = lines[next++];
        if (text == "restart") restart(options, next, options.device);
        if (int device; text.starts_with("device ") && read(text.substr(7), device)) restart(options, next, device);
        if (text.starts_with("repeat ")) {
            round = Driver::shows(goalOf(text)) ? 0 : round + 1;
            if (round == mostRounds) return stop(place + ": " + text, "it does not come");
            if (round > 0) next = first;
            continue;
        }
        std::string fault;
        if (double seconds; text.starts_with("roam ") && read(text.substr(5), seconds))
            fault = playAtRandom(options, seconds);
        else if (text == "servers" || text.starts_with("servers "))
            controlServers(options, text.substr(std::min<std::size_t>(8, text.size())));
        else if (text.starts_with("note "))
            fault = takeNote(options, player, text.substr(5));
        else if (!player.run(withNote(options, text)))
            fault = player.error();
        if (!fault.empty()) return stop(place + ": " + text, fault);
    }
    auto missing = takeMissingError();
    return missing.empty() ? 0 : stop(options.script, "the log never said \"" + missing + "\"");
}

[[noreturn]] void run(const std::vector<std::string>& words) {
    Options options;
    if (!readOptions(words, options)) {
        std::fputs(usage, stderr);
        end({}, 1);
    }
    if (options.run.data.empty()) {
        options.run.data = std::filesystem::temp_directory_path() / "game-XXXXXX";
        mkdtemp(options.run.data.data());
        options.dataIsTemporary = true;
    }
    if (!claim(options.run.data)) {
        std::fprintf(stderr, "Another game is running in %s; --data names another folder.\n", options.run.data.c_str());
        end({}, 1);
    }
    if (options.serverData.empty()) options.serverData = options.run.data + "/servers";
    std::string seed = options.script.empty() ? "" : std::to_string(options.run.seed);
    if (!options.server.empty() && !startLocalServer(options.server, {options.serverData, seed, options.day}))
        end(options, 1);

    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl-C ends the game at once
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");

    setAssetPath(options.run.assets);
    Application* app = Application::instance();
    if (!options.headless) {
        if (!openView(app->title(), true, app->glAttributes())) end(options, 1);
        setFrameDrawer(drawView);
    }
    if (!options.script.empty()) {
        if (!options.headless)
            setFrameDrawer([=] {
                drawView();
                waitForNextFrame();
                if (!takeWindowEvents()) end(options, 1);
            });
        options.run.seed += options.line;  // so that the random sequence differs after a restart
        if (!launch(runOnDevice(options))) end(options, 1);
        end(options, playScript(options));
    }
    setWritablePath(options.run.data);
    setStepped(false);
    if (options.seeded) seedRandom(options.run.seed);
    if (!app->launched()) end(options, 1);
    for (float seconds = 0; takeWindowEvents(); seconds = waitForNextFrame()) step(seconds);
    end(options, 0);
}

}  // namespace
}  // namespace engine

JAVA_EXPORT(void, run)(JNIEnv* env, jclass, jobjectArray options) { engine::run(engine::fromJava(env, options)); }
