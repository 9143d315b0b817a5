#include "Csb/Tutorial/CSTutorialPopupShare.h"
#include "Csb/Tutorial/CSTutorial.h"
#include "engine/scene/Scene.h"

using namespace engine;

CSTutorialPopupShare::CSTutorialPopupShare(Type type, std::string imagePath, int charaId)
    : CSPopupShare(type, std::move(imagePath)), _tutorial(make<TutorialService>()) {
    _tutorial->rewindToAlbumTutorial();
    _tutorial->charaIdInAlbum = charaId;
}

// The tutorial goes on when the player has saved the picture. After the guide's next words, it shows what to tap.
void CSTutorialPopupShare::saveToAlbum() {
    CSPopupShare::saveToAlbum();
    _tutorial->proceedTutorial(TutorialPhase::SeeOff);
    if (!isRunning()) return;
    auto* guide = make<CSTutorial>(_tutorial->getCurrChunk());
    guide->onFinish = [tutorial = _tutorial] { tutorial->dispatchEvent(); };
    scene()->addChild(guide, topmost);
    guide->show();
}
