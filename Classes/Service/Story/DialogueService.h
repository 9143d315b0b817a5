#pragma once
#include "Service/Story/StoryService.h"

// The lines of a story, which two characters play, with films in between. The StoryInvokeService says which story.
class DialogueService : public StoryService<CommonStoryEntity> {
public:
    void loadStoryData() override;  // a traveller's story counts as read from then on

    bool isLastSeqVideo() const { return isLastSeqInCurrPhase() && StoryLine::isMovie(getStoryInfo()); }
    std::string getMovieFilePath() const {
        return StoryLine::isMovie(getStoryInfo()) ? getStoryInfo().phrase + ".mp4" : "";
    }
    // Whether the speaker is the same as in the line shown before; false at both ends of the story.
    bool isSameCharaSpeaking() const;
};
