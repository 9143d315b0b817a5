#pragma once
#include "Service/Story/StoryService.h"

// The lines of a story: two characters speak, with films in between. StoryInvokeService knows which story is played.
class DialogueService : public StoryService<CommonStoryEntity> {
public:
    void loadStoryData() override;  // loads the story's lines; marks the story as read if it is a character's story

    // Whether the current line is a film, and the last line of the story.
    bool isLastSeqVideo() const { return isLastSeqInCurrPhase() && StoryLine::isMovie(getStoryInfo()); }
    std::string getMovieFilePath() const {
        return StoryLine::isMovie(getStoryInfo()) ? getStoryInfo().phrase + ".mp4" : "";
    }
    // Whether the line that was shown before this one has the same speaker. Always false for the first and the last
    // line.
    bool isSameCharaSpeaking() const;
};
