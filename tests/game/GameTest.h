#pragma once
#include "DataModel/DatabaseFixture.h"
#include "SceneManager.h"
#include "Utils/ZutaUtils.h"
#include "engine/engine.h"

// A test with the game's assets. Requests get no answer, unless the test provides one. The clock stands still between
// frames.
class GameTest : public DatabaseFixture {
protected:
    GameTest() {
        engine::holdDeviceTime(engine::deviceTime());
        engine::setAssetPath("../assets");
        engine::setSearchPaths({});
        ZutaUtils::Resource::addDefaultSearchPath("");
        engine::setHttpTransport(answerNothing);
        engine::clearSystemRequests();
    }
    // A destructor would be too late: the network's thread could still use members of the test.
    void TearDown() override { engine::setHttpTransport(answerNothing); }

    static void addAsset(const std::string& file) {
        engine::writeFile(engine::writablePath() + file, "");
        engine::addSearchPath(engine::writablePath());
    }

    static void enter(const SceneStackInfo& entry) {
        engine::replaceScene(SceneManager::getInstance()->getScene(entry));
    }
    static void enter(SceneType type) { enter(SceneStackInfo(type)); }

    template <class Type> static Type* findByType(engine::Node* root = engine::runningScene()) {
        if (auto* found = dynamic_cast<Type*>(root)) return found;
        for (auto& child : root->children())
            if (Type* found = findByType<Type>(child)) return found;
        return nullptr;
    }

private:
    static engine::HttpResponse answerNothing(const engine::HttpRequest&) { return {}; }
};
