#pragma once
#include "Service/Story/StoryService.h"

// The lines of a story: two characters speak, with films in between. StoryInvokeService knows which story is played.
class DialogueService : public StoryService<CommonStoryEntity> {
public:
    void loadStoryData() override;  // also marks a character's story as read

    bool isLastSeqVideo() const { return isLastSeqInCurrPhase() && StoryLine::isMovie(getStoryInfo()); }
    std::string getMovieFilePath() const {
        return StoryLine::isMovie(getStoryInfo()) ? getStoryInfo().phrase + ".mp4" : "";
    }
    // The same as in the line that was shown before this one. Always false for the first and the last line.
    bool isSameCharaSpeaking() const;
};
