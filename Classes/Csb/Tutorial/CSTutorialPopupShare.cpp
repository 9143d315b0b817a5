#include "Csb/Tutorial/CSTutorialPopupShare.h"
#include "Csb/Tutorial/CSTutorial.h"
#include "engine/scene/Scene.h"

using namespace engine;

CSTutorialPopupShare::CSTutorialPopupShare(Type type, std::string imagePath, int charaId)
    : CSPopupShare(type, std::move(imagePath)), _tutorial(make<TutorialService>()) {
    _tutorial->rewindToAlbumTutorial();
    _tutorial->charaIdInAlbum = charaId;
}

// Saving the picture is a task of the tutorial. Then the guide explains the next one.
void CSTutorialPopupShare::saveToAlbum() {
    CSPopupShare::saveToAlbum();
    _tutorial->proceedTutorial(TutorialPhase::SeeOff);
    if (!isRunning()) return;
    auto* guide = make<CSTutorial>(_tutorial->getCurrChunk());
    guide->onFinish = [tutorial = _tutorial] { tutorial->dispatchEvent(); };  // makes the screen show where to tap
    scene()->addChild(guide, topmost);
    guide->show();
}
