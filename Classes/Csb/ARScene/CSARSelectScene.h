#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"
#include <optional>

// The list of all characters that the AR camera can show, on two tabs.
class CSARSelectScene : public BaseCsb {
public:
    enum class Tab {
        Real,  // the tall figures of the stories
        SD,    // the small figures of the board
    };

    CSARSelectScene() : BaseCsb("AR_scene_02.csb") {}
    bool init() override;

    std::function<void()> onTapBack;
    // Called when the player has chosen a character, but not yet the clothes.
    std::function<void(const ARImageDTO&)> onSelect;

private:
    void setTab(Tab tab);  // lists the characters of this tab
    void showCharas(const std::vector<ARImageDTO>& charas);

    std::optional<Tab> _tab;  // the open tab; empty only until init() opens the first one
};
