#include "engine/platform/Script.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/media/AudioOutput.h"
#include "engine/platform/RandomPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <sstream>

namespace engine {

namespace {

// What follows a command's name: "//btn_start Start now" in the line "tap //btn_start Start now".
struct Words {
    std::string text;
    std::vector<double> numbers = {};  // empty if any word is no number

    std::string first() const { return text.substr(0, text.find(' ')); }
    std::string others() const { return text.substr(std::min(first().size() + 1, text.size())); }
    // The first word is the node's path, and the others are the words that it has to show.
    Driver::Target target() const { return {first(), others()}; }
    Vec2 point(std::size_t index) const {
        return {static_cast<float>(numbers[index]), static_cast<float>(numbers[index + 1])};
    }
};

std::pair<Words, Words> split(const Words& words, std::string_view separator) {
    const std::string& text = words.text;
    const std::size_t end = std::min(text.find(separator), text.size());
    const std::size_t rest = std::min(end + separator.size(), text.size());
    return {{text.substr(0, end)}, {text.substr(rest)}};
}

// The command "repeat FILE until GOAL" plays the lines of FILE again and again until GOAL is visible. readScript()
// inserts these lines before the command. So they have been played once when the script reaches it, and it only has to
// go back to the first of them.
struct Repeat {
    std::string goal;  // the repetition ends when this is visible: the path of a node, and the words that it shows
    std::size_t firstLine = 0;
    int rounds = 0;  // without success
};

struct Line {
    std::string place;  // such as "first_turn.txt:3"
    std::string text;   // such as "tap //btn_start"
    std::optional<Repeat> repeat = {};
};

struct Play {
    Driver& driver;
    const Stage& stage;
    std::vector<Line> lines = {};
    std::size_t nextLine = 0;
    std::string fault = "";  // of the last command, unless driver.error() tells it

    std::string error() const { return driver.error().empty() ? fault : driver.error(); }
    // The command "note" keeps its text in a file, since the script also needs it after a restart.
    std::string noteFile(const std::string& name) const { return stage.data + "/note_" + name; }
    std::optional<std::string> readNote(const std::string& name) const {
        std::ifstream file(noteFile(name));
        std::string note;
        return std::getline(file, note) ? std::optional(note) : std::nullopt;
    }
    // Tells the local servers to fail, for example. Replaces the earlier line.
    void controlServers(const std::string& line) const { writeFile(stage.serverData + "/control.txt", line + "\n"); }
};

// ---- Commands ----

template <int x, int y> void swipe(Play& play, const Words& words) {
    constexpr float length = 300;
    play.driver.waitUntilTouchable(words.target()).swipe(words.target(), Vec2{x, y} * length);
}

// "type TEXT". A "\n" at its end, in two characters, is the return key.
void type(Play& play, const Words& words) {
    const std::string& text = words.text;
    play.driver.type(text.ends_with("\\n") ? text.substr(0, text.size() - 2) + '\n' : text);
}

// "until GOAL PATH ..." taps the nodes at these paths until GOAL is visible.
void tapUntil(Play& play, const Words& words) {
    std::istringstream paths(words.others());
    play.driver.tapUntil(words.first(), {std::istream_iterator<std::string>(paths), {}});
}

// "note NAME PATH" stores the text of the node at that path. Later lines of the script can end in "$NAME", and then get
// the stored text in its place.
void writeNote(Play& play, const Words& words) {
    const std::string name = words.first(), path = words.others();
    play.driver.see(path);  // waits until the node is visible
    const bool isVisible = play.driver.error().empty();
    if (!isVisible) return;  // runLine() reports the driver's error
    auto* node = find<Text>(runningScene(), path);
    const bool isWritten = node && writeFile(play.noteFile(name), node->text());
    if (!isWritten) play.fault = path + " cannot be written down";
}

constexpr const char* recordingNote = "listening";

// "listen FILE" records the sound. A note keeps the path, to continue the recording after a restart.
void startRecording(Play& play, const Words& words) {
    const std::string path = std::filesystem::absolute(words.text);
    removeFile(path);
    writeFile(play.noteFile(recordingNote), path);
    audio::startRecording(path);
}

// "roam SECONDS" plays at random, and saves a picture of a fault in the data folder. Each "roam" of a script has a seed
// of its own.
void roam(Play& play, const Words& words) {
    const std::uint32_t seed = play.stage.seed + static_cast<std::uint32_t>(play.nextLine);
    RandomPlayer player(seed, [&](const std::string& fault) { play.controlServers(fault); });
    play.fault = player.play(words.numbers[0]);
    if (!play.fault.empty()) Driver().picture(play.stage.data + "/fault.png");
}

constexpr int noArguments = 0, anyText = -1;

struct Command {
    std::string_view name;
    int argumentCount;  // how many numbers, or `anyText`
    void (*run)(Play& play, const Words& words);

    bool canTake(const Words& words) const {
        if (argumentCount == anyText) return !words.text.empty();
        const bool isText = !words.text.empty() && words.numbers.empty();
        return !isText && argumentCount == std::ssize(words.numbers);
    }
};

constexpr Command commands[] = {
    {"tap", 2, [](Play& play, const Words& words) { play.driver.tap(words.point(0).x, words.point(0).y); }},
    {"tap", anyText,
     [](Play& play, const Words& words) {
         play.driver.waitUntilTouchable(words.target()).tap(words.first(), words.others());
     }},
    {"hold", anyText,
     [](Play& play, const Words& words) { play.driver.waitUntilTouchable(words.target()).longPress(words.target()); }},
    {"drag", 4, [](Play& play, const Words& words) { play.driver.drag(words.point(0), words.point(2)); }},
    {"drag", anyText,
     [](Play& play, const Words& words) {
         auto [from, to] = split(words, " to ");
         play.driver.waitUntilTouchable(from.target()).dragAndDrop(from.target(), to.target());
     }},
    {"swipe-up", anyText, swipe<0, 1>},
    {"swipe-down", anyText, swipe<0, -1>},
    {"swipe-left", anyText, swipe<-1, 0>},
    {"swipe-right", anyText, swipe<1, 0>},
    {"rub", anyText,
     [](Play& play, const Words& words) { play.driver.waitUntilTouchable(words.target()).rub(words.target()); }},
    {"scroll", anyText,
     [](Play& play, const Words& words) {
         auto [list, target] = split(words, " to ");
         play.driver.waitUntilTouchable(list.target()).scrollTo(list.first(), target.target());
     }},
    {"type", anyText, type},
    {"see", anyText, [](Play& play, const Words& words) { play.driver.see(words.first(), words.others()); }},
    {"scene", anyText, [](Play& play, const Words& words) { play.driver.scene(words.text); }},
    {"until", anyText, tapUntil},
    {"wait", 1, [](Play& play, const Words& words) { play.driver.wait(words.numbers[0]); }},
    {"clock", 1, [](Play& play, const Words& words) { play.driver.shiftClock(words.numbers[0]); }},
    {"background", 1, [](Play& play, const Words& words) { play.driver.sendToBackground(words.numbers[0]); }},
    {"overlap", 1, [](Play&, const Words& words) { setFramesPerWait(static_cast<unsigned>(words.numbers[0])); }},
    {"seed", 1, [](Play&, const Words& words) { seedRandom(static_cast<std::uint32_t>(words.numbers[0])); }},
    {"restart", noArguments, [](Play& play, const Words&) { play.stage.restart(play.nextLine, play.stage.device); }},
    {"device", 1,
     [](Play& play, const Words& words) { play.stage.restart(play.nextLine, static_cast<int>(words.numbers[0])); }},
    {"note", anyText, writeNote},
    {"servers", noArguments, [](Play& play, const Words&) { play.controlServers(""); }},
    {"servers", anyText, [](Play& play, const Words& words) { play.controlServers(words.text); }},
    {"expect", anyText, [](Play& play, const Words& words) { play.driver.expectError(words.text); }},
    {"listen", anyText, startRecording},
    {"picture", anyText, [](Play& play, const Words& words) { play.driver.picture(words.text); }},
    {"roam", 1, roam},
};

// The numbers in a text such as "100 200"; none if there is also a word. So "tap 100 200" taps a place on the screen,
// and "tap //btn_start" a button.
std::vector<double> numbersIn(const std::string& text) {
    std::istringstream stream(text);
    std::vector<double> numbers;
    double number = 0;
    while (stream >> number) numbers.push_back(number);
    const bool isAllNumbers = stream.eof();  // otherwise, a word has ended the loop
    if (!isAllNumbers) numbers.clear();
    return numbers;
}

// The parts of a line such as "tap //btn_start".
struct CommandCall {
    std::string name;
    Words words;
};

CommandCall parseLine(const std::string& line) {
    std::istringstream stream(line);
    CommandCall call;
    stream >> call.name >> std::ws;
    std::getline(stream, call.words.text);
    call.words.numbers = numbersIn(call.words.text);
    return call;
}

std::string insertNote(const Play& play, const std::string& line) {
    const std::size_t marker = line.rfind(" $");
    if (marker == line.npos) return line;
    const std::string textBefore = line.substr(0, marker + 1), name = line.substr(marker + 2);
    const std::optional<std::string> note = play.readNote(name);
    return note ? textBefore + *note : line;
}

// Returns what went wrong, or "".
std::string runLine(Play& play, const std::string& line) {
    const std::string completeLine = insertNote(play, line);  // a "$NAME" at the end stands for a stored text
    const CommandCall call = parseLine(completeLine);
    // Some commands share a name, such as "tap 100 200" and "tap //btn_start": what follows it decides.
    const auto* command = std::ranges::find_if(commands, [&call](const Command& candidate) {
        return candidate.name == call.name && candidate.canTake(call.words);
    });
    if (command == std::end(commands)) return "no such command";
    command->run(play, call.words);
    return play.error();
}

// For the command "repeat FILE until GOAL". The script has just played the lines of FILE. If GOAL, such as a button, is
// not visible yet, it goes back to the first of these lines. Returns what went wrong, or "".
std::string repeatUntilVisible(Play& play, Repeat& repeat) {
    constexpr int maxRounds = 20;
    // GOAL is a node and the words that it has to show, such as "//btn_start Start now". In place of a "$NAME" at its
    // end, insertNote() puts the text that the command "note" has stored under this name.
    const Words goal{insertNote(play, repeat.goal)};
    if (Driver::shows(goal.target())) {
        repeat.rounds = 0;  // the script comes here again if this line is itself in a file that is repeated
        return "";
    }
    ++repeat.rounds;
    if (repeat.rounds == maxRounds) return "it does not come";
    play.nextLine = repeat.firstLine;  // the first line of the file that the command repeats
    return "";
}

// ---- Files ----

std::string withoutComment(const std::string& line) {
    if (line.starts_with('#')) return "";
    const std::string text = line.substr(0, line.find(" #"));
    return text.substr(0, text.find_last_not_of(" \t\r") + 1);
}

// Adds the lines of a script to `lines`. Where a line is "play FILE", the lines of that file take its place. Returns
// the name of a missing file, or "".
std::string readScript(const std::filesystem::path& file, std::vector<Line>& lines) {
    std::ifstream script(file);
    if (!script) return file;
    std::string fullLine;
    for (int number = 1; std::getline(script, fullLine); ++number) {
        const std::string text = withoutComment(fullLine);
        if (text.empty()) continue;
        const std::string place = file.string() + ":" + std::to_string(number);
        const CommandCall call = parseLine(text);
        std::string missingFile;
        if (call.name == "play") {
            missingFile = readScript(file.parent_path() / call.words.text, lines);
        } else if (call.name == "repeat") {
            // "repeat FILE until GOAL" becomes the lines of FILE, and then a command that goes back to the first of
            // them until GOAL is visible.
            const auto [repeatedFile, goal] = split(call.words, " until ");
            const std::size_t firstLine = lines.size();
            missingFile = readScript(file.parent_path() / repeatedFile.text, lines);
            lines.push_back({place, text, Repeat{.goal = goal.text, .firstLine = firstLine}});
        } else {
            lines.push_back({place, text});
        }
        if (!missingFile.empty()) return missingFile;
    }
    return "";
}

// After a restart: the command "listen" may have begun a recording before.
void continueRecording(const Play& play) {
    const std::optional<std::string> path = play.readNote(recordingNote);
    if (path) audio::startRecording(*path);
}

// Returns where the script has failed and why, or "".
std::string playLines(Play& play) {
    while (play.nextLine < play.lines.size()) {
        Line& line = play.lines[play.nextLine];
        ++play.nextLine;  // first, since the command "repeat" may go back to an earlier line
        const std::string fault = line.repeat ? repeatUntilVisible(play, *line.repeat) : runLine(play, line.text);
        if (!fault.empty()) return line.place + ": " + line.text + ": " + fault;
    }
    return "";
}

}  // namespace

// A script plays the game as a person would. `firstLine` is only above 0 after its command "restart" or "device", which
// ends the game, and starts it again with the rest of the script. Returns an error message, or "" if all commands have
// succeeded.
std::string playScript(const std::string& file, const Stage& stage, std::size_t firstLine) {
    Driver driver;
    Play play{driver, stage};
    const std::string missingFile = readScript(file, play.lines);
    if (!missingFile.empty()) return missingFile + ": cannot be read";
    // The command "listen" records the game's sound, and notes the recording's path in a small file. So the recording
    // can go on after a restart.
    const bool isRestarted = firstLine > 0;
    if (isRestarted)
        continueRecording(play);
    else
        removeFile(play.noteFile(recordingNote));  // from an earlier run of a script

    play.nextLine = firstLine;
    const std::string fault = playLines(play);  // the line that has failed, and why
    if (!fault.empty()) return fault;
    // The command "expect" has announced an error, and the script also fails if it never came.
    const std::string missingError = takeMissingError();
    return missingError.empty() ? "" : file + ": the log never said \"" + missingError + "\"";
}

std::string playLine(Driver& driver, const std::string& line, const Stage& stage) {
    Play play{driver, stage};
    return runLine(play, line);
}

}  // namespace engine
