#pragma once
#include "DataModel/CollaboDiceSquareEntity.h"
#include "engine/base/Ref.h"
#include <string>
#include <vector>

// Periods in which other stories' characters visit the game.
class CollaborationService : public engine::Ref {
public:
    bool canShowCollaboStartPopup() const { return false; }
    bool canShowCollaboEndPopup() const { return false; }
    void setIsPlayInCollaboTerm(bool) {}
    int getOpenCollaboId() const { return 0; }
    std::string getCollaboStartPrompt(int) const { return ""; }
    std::string getCollaboEndPrompt(int) const { return ""; }
    bool isCollaboCharaModeWithCharaIdInCollaboTerm(int) const { return false; }
    std::vector<CollaboDiceSquareEntity> getCollaboDiceRecoveryInfoList() const { return {}; }
};
