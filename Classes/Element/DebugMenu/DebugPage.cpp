#include "Element/DebugMenu/DebugPage.h"
#include "Element/DebugMenu/DebugMenu.h"

using namespace engine;

DebugListItem* DebugPage::addEntry(const std::string& title, Value value) {
    auto* item = make<DebugListItem>(size().width, title, std::move(value));
    append(item);
    _entries.push_back(item);
    return item;
}

void DebugPage::refresh() {
    for (DebugListItem* entry : _entries) entry->refresh();
}

void DebugPage::runAction(const Action& action) {
    RefPtr<DebugPage> alive(this);  // the action may remove this page
    action();
    refresh();
}

DebugListItem* DebugPage::addText(const std::string& text, Color color, Value value) {
    return addEntry(text, std::move(value))->setTextColor(color);
}

DebugListItem* DebugPage::addAction(const std::string& title, Value value, Action action) {
    DebugListItem* item = addEntry(title, std::move(value));
    item->onTap([this, action = std::move(action)] { runAction(action); });
    return item;
}

void DebugPage::confirmAndRun(const std::string& question, Action action) {
    _menu->showPopup(question, whileAlive(this, [this, action = std::move(action)] { runAction(action); }));
}

DebugListItem* DebugPage::addConfirmedAction(const std::string& title, const std::string& question, Action action) {
    return addAction(title, [this, question, action = std::move(action)] { confirmAndRun(question, action); });
}

DebugListItem* DebugPage::addSwitch(const std::string& title, bool& flag) {
    return addSwitch(title, [&flag] { return flag; }, [&flag](bool on) { flag = on; });
}

DebugListItem* DebugPage::addSwitch(const std::string& title, std::function<bool()> get,
                                    std::function<void(bool)> set) {
    return addAction(title, [get] { return get() ? "ON" : "OFF"; }, [get, set] { set(!get()); });
}

DebugListItem* DebugPage::addNumber(const std::string& title, Value value, std::function<void(int direction)> change) {
    DebugListItem* item = addEntry(title, std::move(value));
    item->addPlusMinus([this, change = std::move(change)](int direction) {
        change(direction);
        refresh();
    });
    return item;
}
