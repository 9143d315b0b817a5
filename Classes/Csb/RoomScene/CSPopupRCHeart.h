#pragma once
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BaseCsb.h"

// One of the five hearts that the player fills by stroking a visitor.
class CSPopupRCHeart : public BaseCsb {
public:
    explicit CSPopupRCHeart(engine::Node* layoutNode) : BaseCsb("popup_RC_heart.csb", layoutNode) {}
    void updateUI(CharaType chara);  // in the character's colours

    void playDefault();
    void playFilled();
    void playKickOut();                                                             // empties the heart
    void playHeartGet(Ended ended) { playFilling("in", std::move(ended)); }         // fills an empty heart
    void playLoveRateUp(Ended ended = {}) { playFilling("up", std::move(ended)); }  // lets a full heart hop

private:
    void playFilling(const std::string& animation, Ended ended);

    bool _isFilled = false;
};
