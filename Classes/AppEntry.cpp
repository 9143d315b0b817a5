#include "AppEntry.h"
#include "engine/engine.h"

using namespace engine;

static AppEntry app;

bool AppEntry::launched() {
    auto* scene = make<Scene>();
    if (Node* title = loadLayout("TOP_scene.csb")) scene->addChild(title);
    replaceScene(scene);
    return true;
}
