#pragma once
#include "Csb/Common/Story/CSCurtain.h"
#include "Csb/StoryScene/CSStoryScene.h"
#include "Scene/Story/StoryBaseScene.h"
#include "Service/Story/DialogueService.h"

// The screen that plays a story. StoryInvokeService holds which story it is, and which screen follows.
class StoryScene : public StoryBaseScene<DialogueService> {
public:
    void onEnter() override;

protected:
    void initUI() override;
    void applyEffect(bool isBack) override;
    void updateStage(const CommonStoryEntity& line) override;
    void postStoryFinished() override { moveToNextScene(); }
    virtual void moveToNextScene();

private:
    void setStage(const CommonStoryEntity& line);  // everything but the cut-in picture
    void showLineBehind(CSCurtain* curtain, const CommonStoryEntity& line);
    void playVideo();

    CSStoryScene* _stage = nullptr;
};
