#pragma once
#include "Csb/Common/Game/CSLoading.h"
#include "Service/Server/CoinAnswers.h"

// Keeps the player's two coin counts and tickets up to date in a screen's header, in the texts "Text_01" to "Text_03"
// of a node there. Only the server knows the coin counts, so this requests them unless that was done since the last
// change of scene, and again when they are still unknown as the player returns to the app or wants to buy coins.
class CSCoinCounts : public engine::Node {
public:
    // `cover` is the owner's loading cover. It is removed when the counts are known, or the request has failed.
    CSCoinCounts(engine::Node* drawn, StageId stage, CSLoading* cover = nullptr)
        : _drawn(drawn), _stage(stage), _cover(cover) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void refresh();
    void askIfUnknown();
    void askAgain();  // requests the counts, covering the whole scene meanwhile

    std::function<void()> onKnown;  // the counts of coins are known, or have changed

private:
    void ask(engine::RefPtr<CSLoading> cover);
    void showCoins();
    void show(const char* text, const char* plate, int count);

    engine::Node* _drawn;
    StageId _stage;
    engine::RefPtr<CSLoading> _cover;
};
