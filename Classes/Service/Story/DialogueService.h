#pragma once
#include "Service/Story/StoryService.h"

// The lines of a story, with two characters, and films in between. StoryInvokeService knows which story is played.
class DialogueService : public StoryService<CommonStoryEntity> {
public:
    void loadStoryData() override;  // also marks a character's story as read

    bool isLastSeqVideo() const { return isLastSeqInCurrPhase() && StoryLine::isMovie(getStoryInfo()); }
    std::string getMovieFilePath() const {
        return StoryLine::isMovie(getStoryInfo()) ? getStoryInfo().phrase + ".mp4" : "";
    }
    // While the same character goes on speaking, the speech window stays as it is. Always false for the last line,
    // whose window is animated as for a new speaker.
    bool isSameCharaSpeaking() const;
};
