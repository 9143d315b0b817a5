#include "Scene/AnnounceScene.h"
#include "Csb/AnnounceScene/CSMenuInfoScene.h"
#include "Scene/ShopScene.h"
#include "SceneManager.h"
#include "Service/EventService.h"
#include "SoundManager.h"

using namespace engine;

static const SceneManager::Builder news(SceneType::Announce, 0,
                                        [](const SceneStackInfo&) { return make<AnnounceScene>(); });

void AnnounceScene::initUI() {
    SceneWick::initUI();
    auto* list = make<CSMenuInfoScene>();
    list->onTapBack = [this] { moveToBackScene(); };
    list->onTapGacha = [this] {
        moveToNextSceneWithSceneStackInfo(
            SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, ShopScene::ListType::Gacha));
    };
    list->onTapEvent = [this](int event) { moveToEventInfo(event); };
    addChild(list);
}

// Who comes from the room goes on hearing the room's music.
void AnnounceScene::onEnter() {
    SceneWick::onEnter();
    bool isFromRoom = SceneManager::getInstance()->getPrevSceneType() == SceneType::Room;
    SoundManager::getInstance()->playBackgroundMusic(isFromRoom ? "ed1b94f140746916f6be6e3e78b9fe59b62facce.png"
                                                                : "ae8b6efd2f2aac7ea838262d0badc065387676be.png");
}
