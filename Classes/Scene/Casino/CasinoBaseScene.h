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
    void offerTickets(StageId stage);  // the player has too few for a game

private:
    void onTapTV();
    void playVideo();
    void hideVideoConfirmPopup(std::function<void()> hidden);
    void showVideoAdFinishedUI();

    int _videoTaps = 0;  // how often the player has asked for a video, also while none was available
};
