#pragma once
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "Scene/SceneWick.h"

// The base of two screens: the casino's lobby and the slot machine. On both, the player can get more tickets, by
// watching a video or for coins.
class CasinoBaseScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void onVideoAdRewarded() override;
    void onVideoAdFinished() override;
    void offerTickets(StageId stage);  // opens a popup that offers tickets, as the player has too few for a game

private:
    void onTapTV();    // asks whether the player wants to watch a video for tickets
    void playVideo();  // plays an ad video, for which the player gets tickets
    // Closes the question whether to watch a video, if that question is open. Then calls `hidden`.
    void hideVideoConfirmPopup(std::function<void()> hidden);
    void showVideoAdFinishedUI();  // thanks the player for watching the video

    int _videoTaps = 0;  // how often the player has asked for a video, also while none was available
};
