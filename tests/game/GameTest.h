#pragma once
#include "DataModel/DatabaseFixture.h"
#include "Utils/ZutaUtils.h"
#include "engine/engine.h"

// A test with the game's assets, and with servers that answer nothing unless the test plays them.
class GameTest : public DatabaseFixture {
protected:
    GameTest() {
        engine::setAssetPath("../assets");
        engine::setSearchPaths({});
        ZutaUtils::Resource::addDefaultSearchPath("");
        engine::setHttpTransport(silence);
        engine::clearSystemRequests();
    }
    // Runs before any destructor, as the network's thread may still be using what the test answers from.
    void TearDown() override { engine::setHttpTransport(silence); }

private:
    static engine::HttpResponse silence(const engine::HttpRequest&) { return {}; }
};
