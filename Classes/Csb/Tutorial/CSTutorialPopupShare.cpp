#include "Csb/Tutorial/CSTutorialPopupShare.h"
#include "Csb/Tutorial/CSTutorial.h"
#include "engine/scene/Scene.h"

using namespace engine;

CSTutorialPopupShare::CSTutorialPopupShare(Type type, std::string imagePath, int charaId)
    : CSPopupShare(type, std::move(imagePath)), _tutorial(make<TutorialService>()) {
    _tutorial->rewindToAlbumTutorial();
    _tutorial->charaIdInAlbum = charaId;
}

// The guide goes on with the album, which now contains a picture.
void CSTutorialPopupShare::saveToAlbum() {
    CSPopupShare::saveToAlbum();
    _tutorial->proceedTutorial(TutorialPhase::SeeOff);          // from the phase SeeOff to the next
    if (!isRunning()) return;                                   // the popup may have closed when the picture was saved
    auto* guide = make<CSTutorial>(_tutorial->getCurrChunk());  // with the lines for the new phase
    guide->onFinish = [tutorial = _tutorial] { tutorial->dispatchEvent(); };  // makes the screen show where to tap
    scene()->addChild(guide, topmost);
    guide->show();
}
