#pragma once
#include "Service/Story/StoryService.h"

// The lines of a story: two characters speak, with films in between. StoryInvokeService knows which story is played.
class DialogueService : public StoryService<CommonStoryEntity> {
public:
    void loadStoryData() override;  // loads the story's lines; marks a character's own story as read

    // Whether the story ends with the film that is shown now.
    bool isLastSeqVideo() const { return isLastSeqInCurrPhase() && StoryLine::isMovie(getStoryInfo()); }
    std::string getMovieFilePath() const {
        return StoryLine::isMovie(getStoryInfo()) ? getStoryInfo().phrase + ".mp4" : "";
    }
    // Always false for the first and the last line.
    bool isSameCharaSpeaking() const;  // whether the line shown before has the same speaker
};
