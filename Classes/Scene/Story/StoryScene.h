#pragma once
#include "Csb/StoryScene/CSStoryScene.h"
#include "Scene/Story/StoryBaseScene.h"
#include "Service/Story/StoryService.h"

// Tells a story, and leads back to where it was begun. The StoryInvokeService knows which one, and where that was.
class StoryScene : public StoryBaseScene<StoryService<CommonStoryEntity>> {
public:
    void onEnter() override;

protected:
    void initUI() override;
    void applyEffect(bool isBack) override;
    void updateStage(const CommonStoryEntity& line) override;
    void postStoryFinished() override { moveToNextScene(); }
    virtual void moveToNextScene();

private:
    void setStage(const CommonStoryEntity& line);  // all but the picture in between
    void showLineBehind(const char* cover, const CommonStoryEntity& line);
    void playVideo();

    CSStoryScene* _stage = nullptr;
};
