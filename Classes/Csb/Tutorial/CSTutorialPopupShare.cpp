#include "Csb/Tutorial/CSTutorialPopupShare.h"
#include "Csb/Tutorial/CSTutorial.h"
#include "engine/scene/Scene.h"

using namespace engine;

CSTutorialPopupShare::CSTutorialPopupShare(Type type, std::string imagePath, int charaId)
    : CSPopupShare(type, std::move(imagePath)), _tutorial(make<TutorialService>()) {
    _tutorial->rewindToAlbumTutorial();
    _tutorial->charaIdInAlbum = charaId;
}

// In the tutorial, the player saves a picture of the first visitor. This ends a phase of the tutorial, and the guide
// explains the next task: to look at the picture in the album.
void CSTutorialPopupShare::saveToAlbum() {
    CSPopupShare::saveToAlbum();
    _tutorial->proceedTutorial(TutorialPhase::SeeOff);          // from this phase to the next, which is about the album
    if (!isRunning()) return;                                   // the popup may have closed when the picture was saved
    auto* guide = make<CSTutorial>(_tutorial->getCurrChunk());  // what the guide says in the new phase
    // When the guide has spoken, the tutorial sends the event for this phase, GameEvent::tutorialMoveToAlbum. It makes
    // the screen show where the player has to tap.
    guide->onFinish = [tutorial = _tutorial] { tutorial->dispatchEvent(); };
    scene()->addChild(guide, topmost);
    guide->show();
}
