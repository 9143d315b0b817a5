#include "Csb/Title/CSCollaboTitleScene.h"
#include "GameManager.h"
#include "Service/Event/CollaborationService.h"
#include "Utils/StringUtil.h"

static std::string prefixOfOpenCollaboration() {
    int id = collaboration()->getOpenCollaboId();
    return id ? PWUtils::StringUtil::format("u_sp_%03d_", id) : "";
}

CSCollaboTitleScene::CSCollaboTitleScene() : CSTitleScene(prefixOfOpenCollaboration()) {}

bool CSCollaboTitleScene::canSkipOpening() const {
    return collaboration()->getPlayerCollaboInfo().is_show_collabo_story;
}
