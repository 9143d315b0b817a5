#pragma once
#include "Module/UI/BaseCsb.h"
#include <cstdint>

// What the slot machine counts. Each part reads its number from the casino when it refreshes.

// The games that are left. It hides when there are none.
class CSSlotCount : public BaseCsb {
public:
    explicit CSSlotCount(engine::Node* drawn) : BaseCsb("slot_count.csb", drawn) {}
    bool init() override;
    void updateCount();
    void updateCountAndVisibility(Ended hidden = {});
};

// The games that a fever still lasts.
class CSSlotFeverCount : public BaseCsb {
public:
    explicit CSSlotFeverCount(engine::Node* drawn) : BaseCsb("slot_fever_count.csb", drawn) {}
    void show();
    void updateFeverTurnLeft();
};

// The medals that a game brought, or took.
class CSSlotCoinText : public BaseCsb {
public:
    explicit CSSlotCoinText(engine::Node* drawn) : BaseCsb("slot_coin_text.csb", drawn) {}
    bool init() override;
    void show(std::int64_t medals);
};

// The player's medals, which count up and down one by one. Beside them the machine can be told to stop by itself.
class CSMedalCount : public BaseCsb {
public:
    explicit CSMedalCount(engine::Node* drawn) : BaseCsb("casino_coin.csb", drawn) {}
    bool init() override;
    void updateCount(std::int64_t change);  // that has happened
    void showSwitch();
    std::function<void(bool isAutomatic)> onSwitched;

private:
    void write(std::int64_t medals);
};
