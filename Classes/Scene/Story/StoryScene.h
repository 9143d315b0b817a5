#pragma once
#include "Csb/Common/Story/CSCurtain.h"
#include "Csb/StoryScene/CSStoryScene.h"
#include "Scene/Story/StoryBaseScene.h"
#include "Service/Story/DialogueService.h"

// Plays a story. StoryInvokeService knows which one, and which screen follows.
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
    void setStage(const CommonStoryEntity& line);
    void showLineBehindCurtain(CSCurtain* curtain, const CommonStoryEntity& line);
    void playVideo(const CommonStoryEntity& line);
    void showNextLineBehindFilm();
    void onVideoEnded(engine::Panel* veil);
    void returnTo(const SceneStackInfo& screen);

    CSStoryScene* _stage = nullptr;
};
