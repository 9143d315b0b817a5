#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "DataModel/Album/ARImageDTO.h"

// Anybody of the game as a small card: a traveller in some clothes, a sub character, or the still picture of one who
// speaks in stories. The history of visits, the album and the AR camera list them.
class CSPopupRHChangePanel : public CSCharaPanel {
public:
    static constexpr engine::Size cardSize{184, 190};

    CSPopupRHChangePanel(const ARImageDTO& who, State state, engine::Node* drawn = nullptr);
    static CSPopupRHChangePanel* createStoryCharaPanel(int storyChara);  // in the usual costume
    bool init() override;
    void setOnSelect(std::function<void()> selected);  // from now on it takes taps

protected:
    void initBGImage() override;
    void initCharaCsb() override;

private:
    bool isOfParty() const;
    void setRealCharaThumbnail();

    ARImageDTO _who;
};
