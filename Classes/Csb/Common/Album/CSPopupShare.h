#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Module/UI/BasePopup.h"

// Shows a picture that the player can post to social networks or save to the device. Every few hours, a post earns
// tickets.
class CSPopupShare : public BasePopup {
public:
    enum class Type { Screen, Room, RoomPanorama, Visitor, Album, ARCamera };

    CSPopupShare();  // takes a picture of the screen when it is shown
    // Shares a saved picture. The file is deleted with the popup, unless it is in the album.
    CSPopupShare(Type type, std::string imagePath);
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    // Takes a picture of these nodes, cropped to the background, and opens a popup that shares it.
    static void sharePictureOf(engine::Node* background, std::vector<engine::Node*> nodesInFront);

    std::function<void()> onTapSaveAlbum;  // has to save the picture in the album; only for Type::Visitor

    // For popups that have their own share buttons: they add this popup without showing it, call captureScreen(), and
    // then share().
    void captureScreen(std::function<void()> captured);  // saves a picture of the screen, then calls `captured`
    CSCommonShareAlert* share(CSCommonShareAlert::kShareType network);  // lets the player post the picture

protected:
    void addBtnEvent() override;
    virtual void saveToAlbum();

private:
    void showPicture();   // shows the picture in the popup
    void updateReward();  // shows whether a post earns tickets now
    void saveToDevice();  // saves the picture in the phone's photo library
    void showReward();    // says how many tickets the post has earned
    void showAlert(const std::string& message);

    Type _type;
    std::string _imagePath;
    bool _isInAlbum;
};
