#include "engine/platform/Script.h"
#include "engine/base/Clock.h"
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
#include <sstream>

namespace engine {

namespace {

// What follows a command.
struct Words {
    std::string text;
    std::vector<double> numbers = {};  // the text as numbers, if it is nothing else

    // A text that is a path, and perhaps words after it.
    std::string path() const { return text.substr(0, text.find(' ')); }
    std::string words() const { return text.substr(std::min(path().size() + 1, text.size())); }
    Driver::Target target() const { return {path(), words()}; }
    Vec2 point(std::size_t at) const { return {static_cast<float>(numbers[at]), static_cast<float>(numbers[at + 1])}; }
};

// The text before and after the first occurrence of `between`.
std::pair<Words, Words> split(const Words& words, std::string_view between) {
    const auto at = std::min(words.text.find(between), words.text.size());
    return {{words.text.substr(0, at)}, {words.text.substr(std::min(at + between.size(), words.text.size()))}};
}

struct Line {
    std::string place, text;  // "first_turn.txt:3", "tap //btn_start"
    std::size_t first = 0;    // the first of the lines that a "repeat" plays again
    int rounds = 0;           // how often it has done so
};

// A script while it is played.
struct Play {
    Driver& driver;
    const Stage& stage;
    std::vector<Line> lines = {};
    std::size_t next = 0;
    std::string fault = "";  // set by commands that do not use the driver

    // Notes are files, so that they outlive a restart.
    std::string noteFile(const std::string& name) const { return stage.data + "/note_" + name; }
    // Makes that line all of the servers' control file.
    void controlServers(const std::string& line) const { writeFile(stage.serverData + "/control.txt", line + "\n"); }
};

// ---- Commands ----

template <int x, int y> void swipe(Play& play, const Words& words) {
    constexpr float length = 300;
    play.driver.notice(words.target()).swipe(words.target(), Vec2{x, y} * length);
}

void type(Play& play, const Words& words) {
    const std::string& text = words.text;
    play.driver.type(text.ends_with("\\n") ? text.substr(0, text.size() - 2) + '\n' : text);
}

void tapUntil(Play& play, const Words& words) {
    std::istringstream paths(words.text);
    std::string goal;
    paths >> goal;
    play.driver.tapUntil(goal, {std::istream_iterator<std::string>(paths), {}});
}

void takeNote(Play& play, const Words& words) {
    const std::string name = words.path(), path = words.words();
    if (!play.driver.see(path)) return;
    auto* text = find<Text>(runningScene(), path);
    if (!text || !writeFile(play.noteFile(name), text->text())) play.fault = path + " cannot be written down";
}

// Starts a sound recording. The note lets a restarted game continue it.
void listenInto(Play& play, const Words& words) {
    const std::string path = std::filesystem::absolute(words.text);
    removeFile(path);
    writeFile(play.noteFile("listening"), path);
    audio::startRecording(path);
}

// The lines to repeat stand before the command.
void repeat(Play& play, const Words& words) {
    constexpr int mostRounds = 20;
    Line& line = play.lines[play.next - 1];
    if (Driver::shows(split(words, " until ").second.target())) {
        line.rounds = 0;
    } else if (++line.rounds == mostRounds) {
        play.fault = "it does not come";
    } else {
        play.next = line.first;
    }
}

// The line is part of the seed, so that each "roam" plays differently. A fault leaves a picture in the data folder.
void roam(Play& play, const Words& words) {
    const std::uint32_t seed = play.stage.seed + static_cast<std::uint32_t>(play.next);
    RandomPlayer player(seed, [&](const std::string& fault) { play.controlServers(fault); });
    play.fault = player.play(words.numbers[0]);
    if (!play.fault.empty()) Driver().picture(play.stage.data + "/fault.png");
}

constexpr int nothing = 0, aText = -1;

struct Command {
    std::string_view name;
    int takes;  // how many numbers, or aText
    void (*play)(Play& play, const Words& words);
};

constexpr Command commands[] = {
    {"tap", 2, [](Play& play, const Words& words) { play.driver.tap(words.point(0).x, words.point(0).y); }},
    {"tap", aText,
     [](Play& play, const Words& words) { play.driver.notice(words.target()).tap(words.path(), words.words()); }},
    {"hold", aText, [](Play& play, const Words& words) { play.driver.notice(words.target()).hold(words.target()); }},
    {"drag", 4, [](Play& play, const Words& words) { play.driver.drag(words.point(0), words.point(2)); }},
    {"drag", aText,
     [](Play& play, const Words& words) {
         auto [from, to] = split(words, " to ");
         play.driver.notice(from.target()).carry(from.target(), to.target());
     }},
    {"swipe-up", aText, swipe<0, 1>},
    {"swipe-down", aText, swipe<0, -1>},
    {"swipe-left", aText, swipe<-1, 0>},
    {"swipe-right", aText, swipe<1, 0>},
    {"rub", aText, [](Play& play, const Words& words) { play.driver.notice(words.target()).rub(words.target()); }},
    {"scroll", aText,
     [](Play& play, const Words& words) {
         auto [list, target] = split(words, " to ");
         play.driver.notice(list.target()).scroll(list.path(), target.target());
     }},
    {"type", aText, type},
    {"see", aText, [](Play& play, const Words& words) { play.driver.see(words.path(), words.words()); }},
    {"scene", aText, [](Play& play, const Words& words) { play.driver.scene(words.text); }},
    {"until", aText, tapUntil},
    {"wait", 1, [](Play& play, const Words& words) { play.driver.wait(words.numbers[0]); }},
    {"clock", 1, [](Play& play, const Words& words) { play.driver.clock(words.numbers[0]); }},
    {"background", 1, [](Play& play, const Words& words) { play.driver.background(words.numbers[0]); }},
    {"seed", 1, [](Play&, const Words& words) { seedRandom(static_cast<std::uint32_t>(words.numbers[0])); }},
    {"restart", nothing, [](Play& play, const Words&) { play.stage.restart(play.next, play.stage.device); }},
    {"device", 1,
     [](Play& play, const Words& words) { play.stage.restart(play.next, static_cast<int>(words.numbers[0])); }},
    {"note", aText, takeNote},
    {"servers", nothing, [](Play& play, const Words&) { play.controlServers(""); }},
    {"servers", aText, [](Play& play, const Words& words) { play.controlServers(words.text); }},
    {"expect", aText, [](Play& play, const Words& words) { play.driver.expect(words.text); }},
    {"listen", aText, listenInto},
    {"picture", aText, [](Play& play, const Words& words) { play.driver.picture(words.text); }},
    {"repeat", aText, repeat},
    {"roam", 1, roam},
};

// Returns what went wrong, or "".
std::string carryOut(Play& play, const std::string& line) {
    std::istringstream start(line);
    std::string name;
    Words words;
    start >> name >> std::ws;
    std::getline(start, words.text);
    std::istringstream values(words.text);
    for (double number; values >> number;) words.numbers.push_back(number);
    if (!values.eof()) words.numbers.clear();

    const auto* command = std::ranges::find_if(commands, [&](const Command& command) {
        const bool isText = words.numbers.empty() && !words.text.empty();
        return command.name == name &&
               (command.takes == aText ? !words.text.empty() : !isText && command.takes == std::ssize(words.numbers));
    });
    if (command == std::end(commands)) return "no such command";
    command->play(play, words);
    return play.driver ? play.fault : play.driver.error();
}

// ---- Files ----

// Adds a script's lines. The lines of another file are added in place of "play FILE", and before "repeat FILE until
// NODE". Returns a missing file's name, or "".
std::string readScript(const std::filesystem::path& file, std::vector<Line>& lines) {
    std::ifstream script(file);
    if (!script) return file;
    std::string text;
    for (int number = 1; std::getline(script, text); ++number) {
        if (text.starts_with('#')) continue;
        text.resize(std::min(text.find(" #"), text.size()));
        text.resize(text.find_last_not_of(" \t\r") + 1);
        if (text.empty()) continue;
        const Line line{file.string() + ":" + std::to_string(number), text, lines.size()};
        std::istringstream words(text);
        std::string command, other;
        std::getline(words >> command >> std::ws, other);
        if (command == "play" || command == "repeat") {
            other = split({other}, " until ").first.text;
            if (auto missing = readScript(file.parent_path() / other, lines); !missing.empty()) return missing;
        }
        if (command != "play") lines.push_back(line);
    }
    return "";
}

// Replaces a "$code" at the end of a line with the note of that name.
std::string withNote(const Play& play, const std::string& line) {
    const auto at = line.rfind(" $");
    if (at == line.npos) return line;
    std::ifstream file(play.noteFile(line.substr(at + 2)));
    std::string note;
    return std::getline(file, note) ? line.substr(0, at + 1) + note : line;
}

}  // namespace

std::string playScript(const std::string& file, const Stage& stage, std::size_t first) {
    Driver player;
    Play play{player, stage};
    if (auto missing = readScript(file, play.lines); !missing.empty()) return missing + ": cannot be read";
    if (auto listening = readPlainFile(play.noteFile("listening")); listening && first > 0)
        audio::startRecording({listening->begin(), listening->end()});
    for (play.next = first; play.next < play.lines.size();) {
        const Line& line = play.lines[play.next++];
        if (auto fault = carryOut(play, withNote(play, line.text)); !fault.empty())
            return line.place + ": " + line.text + ": " + fault;
    }
    const std::string missing = takeMissingError();
    return missing.empty() ? "" : file + ": the log never said \"" + missing + "\"";
}

std::string playLine(Driver& player, const std::string& line, const Stage& stage) {
    Play play{player, stage};
    return carryOut(play, line);
}

}  // namespace engine
