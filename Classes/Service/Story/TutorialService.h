#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Story/TutorialEntity.h"
#include "engine/base/Ref.h"
#include <vector>

// The present phase of the tutorial, and what the guide says in it. The phase is stored with the player, so that a
// restart resumes there. Each screen of the tutorial creates its own service.
class TutorialService : public engine::Ref {
public:
    using Phase = TutorialPhase;

    bool init() override;

    Phase getPhase() const { return _phase; }
    bool isReachedPhase(Phase phase) const { return _phase >= phase; }
    // What the guide says in this phase, line by line.
    const std::vector<TutorialEntity>& getCurrChunk() const { return _lines; }
    // The first line, which holds the phase's parameters.
    const TutorialEntity& getCurrPhaseInfo() const { return _firstLine; }
    MakeOverItemDTO getTutorialFurniture() const;  // that the player has to buy

    // A second call for the same phase does nothing, for example after a double tap. If other data changes together
    // with the phase, store both in the same Transaction.
    bool proceedTutorial(Phase from);  // false: the tutorial is not in the phase `from`
    // Call before resuming an interrupted tutorial.
    void skipFinishedWalk();       // ends the phase of the first walk if the party has arrived already
    void rewindToAlbumTutorial();  // if the part about the album was interrupted, begins it again
    // Call when the guide has said everything.
    void dispatchEvent() const;  // sends the phase's event, upon which the screen shows where to tap

    // The next three functions change the player's data, but do not save it.
    void goToFirstSquare() const;  // of the tutorial's walk
    void countFirstStep() const;
    void setTicketsOfPhase() const;  // gives the player exactly as many tickets as this phase needs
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
