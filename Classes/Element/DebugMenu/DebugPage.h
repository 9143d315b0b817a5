#pragma once
#include "Element/DebugMenu/DebugListItem.h"
#include "engine/ui/ListView.h"

class DebugMenu;

// A tap on one entry refreshes the values of all.
class DebugPage : public engine::ListView {
public:
    using Action = std::function<void()>;
    using Value = DebugListItem::Value;

    explicit DebugPage(DebugMenu* menu) : _menu(menu) {}
    DebugMenu& menu() const { return *_menu; }

    // `value`: what follows the text.
    DebugListItem* addText(const std::string& text, engine::Color color = {}, Value value = {});  // cannot be tapped
    DebugListItem* addAction(const std::string& title, Action action) {
        return addAction(title, {}, std::move(action));
    }
    DebugListItem* addAction(const std::string& title, Value value, Action action);
    DebugListItem* addConfirmedAction(const std::string& title, const std::string& question, Action action);
    // `flag` has to outlive the page.
    DebugListItem* addSwitch(const std::string& title, bool& flag);
    DebugListItem* addSwitch(const std::string& title, std::function<bool()> get, std::function<void(bool)> set);
    // The buttons "+" and "-" call `change` with 1 and -1.
    DebugListItem* addNumber(const std::string& title, Value value, std::function<void(int direction)> change);

    // For a question that is only known at the tap, such as "Switch on?" or "Switch off?". Otherwise, use
    // addConfirmedAction().
    void confirmAndRun(const std::string& question, Action action);

private:
    DebugListItem* addEntry(const std::string& title, Value value);
    void runAction(const Action& action);
    void refresh();

    DebugMenu* _menu;
    std::vector<DebugListItem*> _entries;
};
