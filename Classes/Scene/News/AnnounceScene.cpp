#include "Scene/News/AnnounceScene.h"
#include "Csb/AnnounceScene/CSMenuInfoScene.h"
#include "Scene/Shop/ShopScene.h"
#include "SceneManager.h"
#include "Service/Event/EventService.h"
#include "Sounds.h"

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

// Coming from the room, the room's music keeps playing.
const char* AnnounceScene::music() const {
    return scenes()->getPrevSceneType() == SceneType::Room ? Sound::roomMusic : Sound::roadMusic;
}
