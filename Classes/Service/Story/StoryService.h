#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "engine/base/Ref.h"
#include <string>
#include <vector>

// Queries on a line of any kind. Only story lines have two characters and films; all others are spoken by the left
// character.
namespace StoryLine {

enum Talking { Left = 0, Right, Both, Movie, Nobody };

inline bool isMovie(const CommonStoryEntity& line) { return line.talking_chara == Movie; }
inline bool isMovie(const CommonMonologueEntity&) { return false; }

std::string speakerOf(const CommonStoryEntity& line);  // the name on the speech window
bool isSameSpeaker(const CommonStoryEntity& line, const CommonStoryEntity& other);

// A line gives only what changes about its characters; these fill in the rest from the line before.
void keepStates(CommonStoryEntity& line, const CommonStoryEntity& before);
void keepStates(CommonMonologueEntity& line, const CommonMonologueEntity& before);

}  // namespace StoryLine

// The lines of a scene in which characters speak, and the index of the current one, initially before the first. Lines
// that have been shown are kept as they appeared, so that the player can go back to them.
template <class Line> class StoryService : public engine::Ref {
public:
    virtual void loadStoryData() = 0;  // once, before the first line

    virtual bool isStoryFinished() const { return isLastSeqInCurrPhase(); }
    bool hasBegun() const { return _index >= 0; }
    bool isFirstSeq() const { return _index == 0; }
    bool isLastSeqInCurrPhase() const { return _index + 1 >= static_cast<int>(_lines.size()); }

    Line getStoryInfo() const { return lineAt(_index); }  // an empty one when there is none
    Line getNextStoryInfo() const { return lineAt(_index + 1); }

    void incSeqIndex() {
        keepLine();
        ++_index;
        _isBackward = false;
    }
    // Goes back one line, skipping films. Show getPastStoryInfo() afterwards.
    void decSeqIndex() {
        if (_index > 0) --_index;
        if (_index > 0 && StoryLine::isMovie(getStoryInfo())) --_index;
        _isBackward = true;
    }
    Line getPastStoryInfo() {
        if (_past.empty()) return getStoryInfo();
        Line line = _past.back();
        _past.pop_back();
        return line;
    }
    void goToLastSeq() { _index = static_cast<int>(_lines.size()) - 1; }

protected:
    void startLines(std::vector<Line> lines) {
        keepLine();
        _lines = std::move(lines);
        _index = -1;
    }
    void addLines(const std::vector<Line>& lines) { _lines.insert(_lines.end(), lines.begin(), lines.end()); }
    Line getLineShownBefore() const { return lineAt(_index + (_isBackward ? 1 : -1)); }

private:
    Line lineAt(int index) const {
        return index >= 0 && index < static_cast<int>(_lines.size()) ? _lines[index] : Line();
    }
    void keepLine() {
        Line line = getStoryInfo();
        if (_index < 0 || StoryLine::isMovie(line)) return;
        if (!_past.empty()) StoryLine::keepStates(line, _past.back());
        _past.push_back(line);
    }

    std::vector<Line> _lines, _past;
    int _index = -1;
    bool _isBackward = false;
};
