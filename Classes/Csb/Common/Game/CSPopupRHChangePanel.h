#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "DataModel/Album/ARImageDTO.h"

// A small card for any character: one of the party in certain clothes, a sub character, or the still picture of a story
// character.
class CSPopupRHChangePanel : public CSCharaPanel {
public:
    static constexpr engine::Size cardSize{184, 190};

    CSPopupRHChangePanel(const ARImageDTO& chara, State state, engine::Node* layoutNode = nullptr);
    static CSPopupRHChangePanel* createStoryCharaPanel(int storyChara);  // in the usual costume
    bool init() override;
    void setOnSelect(std::function<void()> selected);

protected:
    void initBGImage() override;
    void initCharaCsb() override;

private:
    bool showsPartyMember() const;
    void setRealCharaThumbnail();

    ARImageDTO _shownChara;
};
