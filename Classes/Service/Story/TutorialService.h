#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Story/TutorialEntity.h"
#include "engine/base/Ref.h"
#include <functional>
#include <vector>

// Leads a new player from step to step, over the tutorial's own variants of the screens. The step is a number in the
// player's record, where a restart goes on. Each screen of the tutorial makes a service for itself.
class TutorialService : public engine::Ref {
public:
    using Phase = TutorialPhase;

    bool init() override;

    Phase getPhase() const { return _phase; }
    bool isReachedPhase(Phase phase) const { return _phase >= phase; }
    // What the guide says in this phase, line by line.
    const std::vector<TutorialEntity>& getCurrChunk() const { return _lines; }
    const TutorialEntity& getCurrPhaseInfo() const { return _info; }  // the first of them, with the phase's numbers
    MakeOverItemDTO getTutorialFurniture() const;                     // that the player is to buy

    // From this phase to the next, stored at once. A second tap, which comes from a phase already left, does nothing.
    bool proceedTutorial(Phase from);
    // The same for a phase that ends with a deed: what that stores is stored together with the step. The deed is done
    // in any phase.
    bool proceedTutorial(Phase from, const std::function<void()>& deed);
    // Before a player goes on who left in the middle: brings the phase and what she has into line.
    void catchUp();
    void rewindToAlbumTutorial();
    // The guide has finished: tells the screen, by the phase's event, to point at what leads on.
    void dispatchEvent() const;

    // What the phases bring.
    void goToFirstSquare() const;
    void countOneStep() const;  // whatever was thrown
    void giveTickets() const;
    bool isTutorialItem(const MakeOverItemDTO& item) const;  // of any kind: its id decides

    int charaIdInAlbum = 1;  // goes with the event of the Album phase

private:
    void setPhase(Phase phase);
    void updatePhaseInfo();

    Phase _phase = Phase::NewPlayer;
    std::vector<TutorialEntity> _lines;
    TutorialEntity _info;
};
