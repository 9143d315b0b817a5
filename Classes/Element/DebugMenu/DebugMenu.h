#pragma once
#include "Element/DebugMenu/DebugPage.h"

struct SceneStackInfo;

// The pages are side by side: a new one appears at the right, and a swipe leads back. A tap on the header closes the
// menu. It works even when layout files are missing.
class DebugMenu : public engine::Node {
public:
    using Action = std::function<void()>;
    enum class ColorType { Background, Header, ListItem, Popup, PopupButton };
    static void paint(engine::Panel* panel, ColorType type);

    explicit DebugMenu(engine::Size size) { setSize(size); }
    bool init() override;
    void setHeaderCaption(const std::string& text, engine::Color color);
    Action onTapClose, onRestartGame;
    std::function<void(const SceneStackInfo&)> onMove;

    DebugPage* addListPage();  // to the right of the current one; shows it

    void showPopup(const std::string& message, Action ok) { showPopup(message, "CANCEL", "OK", {}, std::move(ok)); }
    void showPopup(const std::string& message, const std::string& left, const std::string& right, Action onLeft,
                   Action onRight);
    // Calls `done` with the typed id. The text field stays open until hideEditBox().
    void showEditBox(std::function<void(const std::string&)> done);
    void hideEditBox() { removeChild("editbox_popup"); }

private:
    void initBG();
    void initHeader();
    void initPageView();
    engine::Panel* addLayer(const std::string& name, engine::Color color);  // covers the whole menu

    engine::Panel* _header = nullptr;
    engine::PageView* _pages = nullptr;
};
