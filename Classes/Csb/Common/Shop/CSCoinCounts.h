#pragma once
#include "Service/Server/ServerService.h"
#include "engine/scene/Node.h"

// The player's coins of both kinds, and the tickets, in the head of a screen: the texts "Text_01" to "Text_03" of a
// node there. Only the server knows the coins. When nobody has asked it since the last change of scene, this asks.
class CSCoinCounts : public engine::Node {
public:
    enum class Cover { Screen, Circle, None };  // what lies over its parent until the server has answered

    CSCoinCounts(engine::Node* drawn, ServerService::StageId stage, Cover cover = Cover::Screen)
        : _drawn(drawn), _stage(stage), _cover(cover) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void refresh();
    void askAgain();  // behind a cover over the whole scene

    std::function<void()> onKnown;  // the counts of coins are known, or have changed

private:
    void ask(engine::RefPtr<engine::Node> cover);
    void write(const char* text, const std::string& count);

    engine::Node* _drawn;
    ServerService::StageId _stage;
    Cover _cover;
};
