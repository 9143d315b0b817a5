#pragma once
#include "Service/ServerService.h"
#include "engine/scene/Node.h"

// The player's coins of both kinds, and the tickets, in the head of a screen: the texts "Text_01" to "Text_03" of a
// node there. Only the server knows the coins. When nobody has asked it since the last change of scene, this asks, and
// covers its parent until then.
class CSCoinCounts : public engine::Node {
public:
    CSCoinCounts(engine::Node* drawn, ServerService::StageId stage) : _drawn(drawn), _stage(stage) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void refresh();

    std::function<void()> onKnown;  // the counts of coins are known, or have changed

private:
    void write(const char* text, const std::string& count);

    engine::Node* _drawn;
    ServerService::StageId _stage;
};
