#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Native/CameraViewBridge.h"
#include "engine/scene/Node.h"
#include <functional>
#include <vector>

class CSLoading;

struct ARPose {
    engine::Node* figure;
    engine::Size pictureSize;
};

// Opens the device's camera view, in which the characters that the player has chosen appear over the camera's picture.
// The view needs each pose of each character as a transparent picture file. This node renders these files, and deletes
// them when it is removed.
class ARCamera : public engine::Node {
public:
    // First asks the player for permissions. `onClose` is also called when the view could not open.
    static void launchARCamera(engine::Node* scene, std::function<void()> onClose);
    void onEnter() override;
    void onExit() override;

private:
    // Called only when the picture is rendered, as all figures together would need much memory.
    using CreatePose = std::function<ARPose()>;
    struct Picture {
        std::size_t charaIndex;  // counts the characters in the camera view, from 0
        int charaType;           // an ARImageDTO::Type
        std::string file;
        CreatePose createPose;
        std::string savedPath;  // "" until the file is written, and after a failure
    };
    void requestCameraPermission();
    void requestStoragePermission();
    void closeWithMessage(const std::string& message);
    void prepareCameraView();
    void planPictures();
    static std::vector<CreatePose> getStoryFigurePoses(const StoryCharaSeqDTO& chara);
    static std::vector<CreatePose> getSmallFigurePoses(const ARImageDTO& chara);
    void saveNextPicture();
    std::vector<NativeExt::CameraViewBridge::PathList> listSavedFiles() const;  // one list for each character
    void openCameraView();
    void createStampFile(const std::string& picture);
    void close();

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Picture> _pictures;
    std::size_t _renderedCount = 0;
    std::string _stamp;  // the picture file that the view prints on each photo; "" for none
};
