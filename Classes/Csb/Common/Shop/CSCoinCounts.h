#pragma once
#include "Service/Server/ServerService.h"
#include "engine/scene/Node.h"

// Keeps the player's two coin counts and tickets up to date in a screen's header, in the texts "Text_01" to "Text_03"
// of a node there. Only the server knows the coin counts, so this requests them unless that was done since the last
// change of scene.
class CSCoinCounts : public engine::Node {
public:
    enum class Cover { Screen, Circle, None };  // what covers the parent until the server has answered

    CSCoinCounts(engine::Node* drawn, ServerService::StageId stage, Cover cover = Cover::Screen)
        : _drawn(drawn), _stage(stage), _cover(cover) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void refresh();
    void askAgain();  // requests the counts, covering the whole scene meanwhile

    std::function<void()> onKnown;  // the counts of coins are known, or have changed

private:
    void ask(engine::RefPtr<engine::Node> cover);
    void write(const char* text, const std::string& count);

    engine::Node* _drawn;
    ServerService::StageId _stage;
    Cover _cover;
};
