#pragma once
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "Scene/SceneWick.h"

// The base of the casino's lobby and the slot machine: on both, a video or coins bring more tickets.
class CasinoBaseScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void onVideoAdRewarded() override;
    void onVideoAdFinished() override;
    void offerTickets(StageId stage);  // to a player who has too few for a game

private:
    void onTapTV();
    void playVideo();
    void hideVideoConfirmPopup(std::function<void()> hidden);
    void showVideoAdFinishedUI();

    int _videoTaps = 0;  // counts taps while no video was available, too
};
