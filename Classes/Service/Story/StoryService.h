#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "engine/base/Ref.h"
#include <string>
#include <vector>

// A CommonStoryEntity has two characters, or is a film. A CommonMonologueEntity, as in a quiz, has only the left one.
namespace StoryLine {

enum Talking { Left = 0, Right, Both, Movie, Nobody };

inline bool isMovie(const CommonStoryEntity& line) { return line.talking_chara == Movie; }
inline bool isMovie(const CommonMonologueEntity&) { return false; }

std::string speakerOf(const CommonStoryEntity& line);  // the name in the speech window
bool isSameSpeaker(const CommonStoryEntity& line, const CommonStoryEntity& other);

// Lines store a pose, face or animation only when it changes. This copies the others from the previous line.
void inheritPoses(CommonStoryEntity& line, const CommonStoryEntity& previous);
void inheritPoses(CommonMonologueEntity& line, const CommonMonologueEntity& previous);

}  // namespace StoryLine

// The lines of a scene, and which one is shown. Remembers earlier lines with their poses, so that the player can go
// back.
template <class Line> class StoryService : public engine::Ref {
public:
    virtual void loadStoryData() = 0;  // call once, before the first line

    virtual bool isStoryFinished() const { return isLastSeqInCurrPhase(); }
    bool hasBegun() const { return _index >= 0; }
    bool isFirstSeq() const { return _index == 0; }
    bool isLastSeqInCurrPhase() const { return _index + 1 >= static_cast<int>(_lines.size()); }

    Line getStoryInfo() const { return lineAt(_index); }  // blank when there is none
    Line getNextStoryInfo() const { return lineAt(_index + 1); }

    void incSeqIndex() {
        rememberCurrentLine();
        ++_index;
        _isBackward = false;
    }
    // Skips films. Afterwards, show the line of getPastStoryInfo().
    void decSeqIndex() {
        if (_index > 0) --_index;
        if (_index > 0 && StoryLine::isMovie(getStoryInfo())) --_index;
        _isBackward = true;
    }
    // The line to which the player has gone back. Removed from _shownLines, as incSeqIndex() adds it again.
    Line getPastStoryInfo() {
        if (_shownLines.empty()) return getStoryInfo();
        Line line = _shownLines.back();
        _shownLines.pop_back();
        return line;
    }
    void goToLastSeq() { _index = static_cast<int>(_lines.size()) - 1; }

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
    // Call this before the current line changes, so that the player can go back to it.
    void rememberCurrentLine() {
        Line line = getStoryInfo();
        if (_index < 0 || StoryLine::isMovie(line)) return;
        if (!_shownLines.empty()) StoryLine::inheritPoses(line, _shownLines.back());
        _shownLines.push_back(line);
    }

    std::vector<Line> _lines;
    std::vector<Line> _shownLines;  // earlier ones, to which the player can go back; lines that are films are left out
    int _index = -1;                // of the current line; -1 before the first one
    bool _isBackward = false;       // the player has gone back to the current line
};
