#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Module/UI/BasePopup.h"

// Shows a picture that can be posted to social networks and saved to the device. Once in a while a post earns tickets.
class CSPopupShare : public BasePopup {
public:
    enum class Type { Screen, Room, RoomPanorama, Visitor, Album, ARCamera };

    CSPopupShare();  // takes a picture of the screen when it is shown
    // For a picture that was saved. It is deleted when the popup goes, but for those in the album.
    CSPopupShare(Type type, std::string imagePath);
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    // Shows one with a picture of some nodes of a screen, cut to their ground.
    static void shareNodes(engine::Node* ground, std::vector<engine::Node*> nodes);

    std::function<void()> onTapSaveAlbum;  // a visitor's picture goes into the album

    // For popups with share buttons of their own, which hold this one unseen: first the one, then the other.
    void captureScreen(std::function<void()> captured);
    void share(CSCommonShareAlert::kShareType network);

protected:
    enum Key { Close, Save, Picture, ToFacebook, ToTwitter, ToLine };

    void addBtnEvent() override;
    virtual void saveToAlbum();

private:
    void saveImage();
    void tellReward();
    void tell(const std::string& message);

    Type _type;
    std::string _imagePath;
    bool _isInAlbum;
};
