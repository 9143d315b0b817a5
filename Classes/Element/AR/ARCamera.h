#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Native/CameraViewBridge.h"
#include "engine/scene/Node.h"
#include <functional>
#include <vector>

class CSLoading;

// Opens the device's camera view with the characters that the player has chosen. They appear over the camera's picture.
// The view gets them as transparent picture files, one for each pose. This node renders the files, and deletes them
// when it is removed.
class ARCamera : public engine::Node {
public:
    // Asks for the permissions first. `onClose` is called when the view closes, is refused or cannot start.
    static void launchARCamera(engine::Node* scene, std::function<void()> onClose);
    void onEnter() override;
    void onExit() override;

private:
    // A character in a pose, and the size of its picture.
    struct Subject {
        engine::Node* figure;
        engine::Size canvas;
    };
    // A picture file that is still to be rendered.
    struct Shot {
        std::size_t charaIndex;  // in _pictures
        std::string file;
        std::function<Subject()> createSubject;  // called just before the rendering, to save memory
    };
    void askForCamera();
    void askForStorage();
    void closeWithMessage(const std::string& message);
    void planShots();
    void addStoryShots(const StoryCharaSeqDTO& chara);
    void addFigureShots(const ARImageDTO& chara);
    void addShot(std::function<Subject()> createSubject);
    void takeNextShot();
    void openView();
    void copyStamp(const std::string& picture);
    void close();

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Shot> _shots;
    std::size_t _nextShot = 0;
    std::vector<NativeExt::CameraViewBridge::PathList> _pictures;  // one list for each character
    std::string _stamp;  // a file with the picture that is printed on the photos; "" for none
};
