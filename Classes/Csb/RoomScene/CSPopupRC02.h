#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Service/Shop/Balance.h"
#include <optional>

// Shows an uninvited guest from close by: a "SubChara", who takes the player's money until the player sends the guest
// away. The player gets a reward for sending the guest away.
class CSPopupRC02 : public CSPopupRC {
public:
    CSPopupRC02(int roomId, int subCharaId) : CSPopupRC("popup_RC_02.csb", roomId), _subCharaId(subCharaId) {}
    bool init() override;

    std::function<std::int64_t()> onKickOut;  // makes the guest leave, and returns the player's reward

protected:
    void kickOut() override;

private:
    int _subCharaId;
    std::optional<HeldCounts> _heldCounts;  // while this exists, the displayed amounts stay unchanged
};
