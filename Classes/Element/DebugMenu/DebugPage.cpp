#include "Element/DebugMenu/DebugPage.h"
#include "Element/DebugMenu/DebugMenu.h"

using namespace engine;

DebugListItem* DebugPage::add(const std::string& title, Value value) {
    auto* item = make<DebugListItem>(size().width, title, std::move(value));
    append(item);
    _entries.push_back(item);
    return item;
}

void DebugPage::refresh() {
    for (DebugListItem* entry : _entries) entry->refresh();
}

DebugListItem* DebugPage::show(const std::string& text, Color color, Value value) {
    return add(text, std::move(value))->setTextColor(color);
}

DebugListItem* DebugPage::tap(const std::string& title, Value value, Action action) {
    DebugListItem* item = add(title, std::move(value));
    item->onTap([this, action = std::move(action)] {
        RefPtr<DebugPage> page(this);  // the action may replace this page
        action();
        refresh();
    });
    return item;
}

void DebugPage::ask(const std::string& question, Action action) {
    auto onConfirm = [this, action = std::move(action)] {
        RefPtr<DebugPage> page(this);  // the action may replace this page
        action();
        refresh();
    };
    _menu->showPopup(question, whileAlive(this, onConfirm));
}

DebugListItem* DebugPage::confirm(const std::string& title, const std::string& question, Action action) {
    return tap(title, [this, question, action = std::move(action)] { ask(question, action); });
}

DebugListItem* DebugPage::toggle(const std::string& title, bool& flag) {
    return toggle(title, [&flag] { return flag; }, [&flag](bool on) { flag = on; });
}

DebugListItem* DebugPage::toggle(const std::string& title, std::function<bool()> get, std::function<void(bool)> set) {
    return tap(title, [get] { return get() ? "ON" : "OFF"; }, [get, set] { set(!get()); });
}

DebugListItem* DebugPage::adjust(const std::string& title, Value value, std::function<void(int direction)> change) {
    DebugListItem* item = add(title, std::move(value));
    item->addPlusMinus([this, change = std::move(change)](int direction) {
        change(direction);
        refresh();
    });
    return item;
}
