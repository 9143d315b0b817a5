#pragma once
#include "Csb/Common/Story/CSCurtain.h"
#include "Csb/StoryScene/CSStoryScene.h"
#include "Scene/Story/StoryBaseScene.h"
#include "Service/Story/DialogueService.h"

// The screen that plays a story. StoryInvokeService knows which story comes next, and which screen follows the story.
class StoryScene : public StoryBaseScene<DialogueService> {
public:
    void onEnter() override;

protected:
    void initUI() override;
    void applyEffect(bool isBack) override;
    void updateStage(const CommonStoryEntity& line) override;
    void postStoryFinished() override { moveToNextScene(); }
    virtual void moveToNextScene();  // called at the end of the story

private:
    void setStage(const CommonStoryEntity& line);  // shows the line's place, speakers and text
    // Shows the line while the curtain hides the change of scenery.
    void showLineBehindCurtain(CSCurtain* curtain, const CommonStoryEntity& line);
    void playVideo(const CommonStoryEntity& line);  // plays the film that belongs to the line
    void showNextLineBehindFilm();                  // prepares the next line while the film covers the stage
    void onVideoEnded(engine::Panel* veil);         // goes on with the story after the film
    void returnTo(const SceneStackInfo& screen);    // moves to the screen from which the player came

    CSStoryScene* _stage = nullptr;
};
