#include "Csb/Title/CSCollaboTitleScene.h"
#include "GameManager.h"
#include "Service/Event/CollaborationService.h"

static std::string prefixOfOpenCollaboration() {
    char prefix[20] = "";
    if (int id = collaboration()->getOpenCollaboId()) std::snprintf(prefix, sizeof prefix, "u_sp_%03d_", id);
    return prefix;
}

CSCollaboTitleScene::CSCollaboTitleScene() : CSTitleScene(prefixOfOpenCollaboration()) {}

bool CSCollaboTitleScene::canSkipOpening() const {
    return collaboration()->getPlayerCollaboInfo().is_show_collabo_story;
}
