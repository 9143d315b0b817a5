#include "Scene/News/AnnounceScene.h"
#include "Csb/AnnounceScene/CSMenuInfoScene.h"
#include "Scene/Shop/ShopScene.h"
#include "SceneManager.h"
#include "Service/Event/EventService.h"

using namespace engine;

static const SceneManager::Builder news(SceneType::Announce, {.mayWait = true},
                                        [](const SceneStackInfo&) { return make<AnnounceScene>(); });

void AnnounceScene::initUI() {
    SceneWick::initUI();
    auto* list = make<CSMenuInfoScene>();
    list->onTapBack = [this] { moveToBackScene(); };
    list->onTapGacha = [this] { moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Gacha)); };
    list->onTapEvent = [this](int event) { moveToEventInfo(event); };
    addChild(list);
}
