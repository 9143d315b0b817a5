#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Story/TutorialEntity.h"
#include "engine/base/Ref.h"
#include <vector>

// Leads a new player from phase to phase, through the tutorial's own variants of the screens. The phase is stored in
// the player's record, so a restart resumes there. Each screen of the tutorial creates its own service.
class TutorialService : public engine::Ref {
public:
    using Phase = TutorialPhase;

    bool init() override;

    Phase getPhase() const { return _phase; }
    bool isReachedPhase(Phase phase) const { return _phase >= phase; }
    // What the guide says in this phase, line by line.
    const std::vector<TutorialEntity>& getCurrChunk() const { return _lines; }
    // The first line, which holds the phase's parameters.
    const TutorialEntity& getCurrPhaseInfo() const { return _info; }
    MakeOverItemDTO getTutorialFurniture() const;  // the piece that the player has to buy

    // Advances from phase `from` to the next and saves. Returns false, and does nothing, in any other phase, as after a
    // second tap. What ends the phase belongs in the same Transaction.
    bool proceedTutorial(Phase from);
    // Call before resuming an interrupted tutorial: the first walk may be over without its phase having ended.
    void catchUp();
    void rewindToAlbumTutorial();
    // Call when the guide has finished. Dispatches the phase's event, on which the screen points at the next step.
    void dispatchEvent() const;

    // What the phases change in the player's data.
    void goToFirstSquare() const;
    void countOneStep() const;  // whatever number was thrown
    void giveTickets() const;
    bool isTutorialItem(const MakeOverItemDTO& item) const;  // compares only the id, not the kind

    int charaIdInAlbum = 1;  // the payload of GameEvent::tutorialMoveToAlbum

private:
    void setPhase(Phase phase);
    void updatePhaseInfo();

    Phase _phase = Phase::NewPlayer;
    std::vector<TutorialEntity> _lines;
    TutorialEntity _info;
};
