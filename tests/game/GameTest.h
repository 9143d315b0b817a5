#pragma once
#include "DataModel/DatabaseFixture.h"
#include "SceneManager.h"
#include "Utils/ZutaUtils.h"
#include "engine/engine.h"

// A test with the game's assets, with servers that answer nothing unless the test plays them, and with a clock that
// only moves with the frames.
class GameTest : public DatabaseFixture {
protected:
    GameTest() {
        engine::holdDeviceTime(engine::deviceTime());
        engine::setAssetPath("../assets");
        engine::setSearchPaths({});
        ZutaUtils::Resource::addDefaultSearchPath("");
        engine::setHttpTransport(silence);
        engine::clearSystemRequests();
    }
    // Runs before any destructor, as the network's thread may still be using what the test answers from.
    void TearDown() override { engine::setHttpTransport(silence); }

    // Adds an empty file to the game's assets, for this test.
    static void ship(const std::string& file) {
        engine::writeFile(engine::writablePath() + file, "");
        engine::addSearchPath(engine::writablePath());
    }

    // Opens a screen at once, without a transition.
    static void enter(const SceneStackInfo& entry) {
        engine::replaceScene(SceneManager::getInstance()->getScene(entry));
    }
    static void enter(SceneType type) { enter(SceneStackInfo(type)); }

    // The first node of that class in the tree.
    template <class Type> static Type* findByType(engine::Node* root = engine::runningScene()) {
        if (auto* found = dynamic_cast<Type*>(root)) return found;
        for (auto& child : root->children())
            if (Type* found = findByType<Type>(child)) return found;
        return nullptr;
    }

private:
    static engine::HttpResponse silence(const engine::HttpRequest&) { return {}; }
};
