#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "engine/base/Ref.h"
#include <string>
#include <vector>

// The lines of stories are of two kinds. A CommonStoryEntity has two characters, or is a film. A CommonMonologueEntity,
// as in a quiz, has only the left character.
namespace StoryLine {

enum Talking { Left = 0, Right, Both, Movie, Nobody };

inline bool isMovie(const CommonStoryEntity& line) { return line.talking_chara == Movie; }
inline bool isMovie(const CommonMonologueEntity&) { return false; }

std::string speakerOf(const CommonStoryEntity& line);  // the speaker's name, as the speech window shows it
bool isSameSpeaker(const CommonStoryEntity& line, const CommonStoryEntity& other);

// A line stores a pose, face or animation only when it changes. These functions copy what has not changed from the
// previous line.
void inheritPoses(CommonStoryEntity& line, const CommonStoryEntity& previous);
void inheritPoses(CommonMonologueEntity& line, const CommonMonologueEntity& previous);

}  // namespace StoryLine

// The lines of a scene in which characters speak, and which line is shown now. Remembers the lines that were shown,
// with their poses, so that the player can go back to them.
template <class Line> class StoryService : public engine::Ref {
public:
    virtual void loadStoryData() = 0;  // loads the lines; call once, before the first line

    virtual bool isStoryFinished() const { return isLastSeqInCurrPhase(); }
    bool hasBegun() const { return _index >= 0; }    // whether a line is shown or was shown
    bool isFirstSeq() const { return _index == 0; }  // whether the first line is shown
    // Whether the last line is shown.
    bool isLastSeqInCurrPhase() const { return _index + 1 >= static_cast<int>(_lines.size()); }

    Line getStoryInfo() const { return lineAt(_index); }  // the current line; blank when there is none
    // The line after the current one; blank when there is none.
    Line getNextStoryInfo() const { return lineAt(_index + 1); }

    void incSeqIndex() {
        rememberCurrentLine();
        ++_index;
        _isBackward = false;
    }
    // Goes back to the previous line, or to the line before it if the previous line is a film. Afterwards, show the
    // line that getPastStoryInfo() returns.
    void decSeqIndex() {
        if (_index > 0) --_index;
        if (_index > 0 && StoryLine::isMovie(getStoryInfo())) --_index;
        _isBackward = true;
    }
    // Returns the line to which the player has just gone back. Removes this line from _shownLines, since incSeqIndex()
    // will add it again.
    Line getPastStoryInfo() {
        if (_shownLines.empty()) return getStoryInfo();
        Line line = _shownLines.back();
        _shownLines.pop_back();
        return line;
    }
    void goToLastSeq() { _index = static_cast<int>(_lines.size()) - 1; }  // skips all lines but the last

protected:
    void startLines(std::vector<Line> lines) {
        rememberCurrentLine();
        _lines = std::move(lines);
        _index = -1;
    }
    void addLines(const std::vector<Line>& lines) { _lines.insert(_lines.end(), lines.begin(), lines.end()); }
    Line getLineShownBefore() const {
        const int indexShownBefore = _isBackward ? _index + 1 : _index - 1;
        return lineAt(indexShownBefore);
    }

private:
    Line lineAt(int index) const {
        const bool exists = index >= 0 && index < static_cast<int>(_lines.size());
        return exists ? _lines[index] : Line();
    }
    // Called before the current line changes, so that the player can go back to it.
    void rememberCurrentLine() {
        Line line = getStoryInfo();
        if (_index < 0 || StoryLine::isMovie(line)) return;
        if (!_shownLines.empty()) StoryLine::inheritPoses(line, _shownLines.back());
        _shownLines.push_back(line);
    }

    std::vector<Line> _lines;
    std::vector<Line> _shownLines;  // all lines before the current one, except films
    int _index = -1;                // the index of the current line; -1 before the first one
    bool _isBackward = false;       // the player has gone back to the current line
};
