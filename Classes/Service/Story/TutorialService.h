#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Story/TutorialEntity.h"
#include "engine/base/Ref.h"
#include <vector>

// The phase of the tutorial, in which a restart resumes, and what the guide says in it. Each screen makes an object of
// its own.
class TutorialService : public engine::Ref {
public:
    using Phase = TutorialPhase;

    bool init() override;

    Phase getPhase() const { return _phase; }
    bool isReachedPhase(Phase phase) const { return _phase >= phase; }
    // What the guide says in this phase, line by line.
    const std::vector<TutorialEntity>& getCurrChunk() const { return _lines; }
    const TutorialEntity& getCurrPhaseInfo() const { return _firstLine; }  // with the phase's parameters
    MakeOverItemDTO getTutorialFurniture() const;                          // that the player has to buy

    // A second call for a phase, as after a double tap, does nothing. If other data changes with the phase, store both
    // in the same Transaction.
    bool proceedTutorial(Phase from);  // false: the tutorial is not in the phase `from`
    // Call before resuming an interrupted tutorial.
    void skipFinishedWalk();
    void rewindToAlbumTutorial();
    // Call when the guide has said everything.
    void dispatchEvent() const;  // sends the phase's event, upon which the screen shows where to tap

    // The next three functions change the player's data, but do not save it.
    void goToFirstSquare() const;  // of the tutorial's walk
    void countFirstStep() const;
    void setTicketsOfPhase() const;
    bool isTutorialItem(const MakeOverItemDTO& item) const;  // whether the player has to buy this item

    int charaIdInAlbum = 1;  // whose album the tutorial opens

private:
    void setPhase(Phase phase);  // also saves it
    void updatePhaseInfo();
    void raiseTicketsToFurniturePrice(std::vector<TutorialEntity>& lines) const;

    Phase _phase = Phase::NewPlayer;
    std::vector<TutorialEntity> _lines;
    TutorialEntity _firstLine;
};
