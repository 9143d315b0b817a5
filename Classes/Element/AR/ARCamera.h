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

// Opens the device's camera view, which shows the chosen characters in the camera's picture. It needs each of their
// poses as a picture file: this node renders the files, and deletes them when it is removed.
class ARCamera : public engine::Node {
public:
    // `onClose` is also called when the view could not open.
    static void launchARCamera(engine::Node* scene, std::function<void()> onClose);
    void onEnter() override;
    void onExit() override;

private:
    // Creates a figure only when it is rendered: all at once would need much memory.
    using CreatePose = std::function<ARPose()>;
    struct Picture {
        std::size_t charaIndex;  // among the chosen characters, from 0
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
    std::vector<NativeExt::CameraViewBridge::PathList> listSavedFiles() const;  // one for each character
    void openCameraView();
    void createStampFile(const std::string& picture);
    void close();

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Picture> _pictures;
    std::size_t _renderedCount = 0;
    std::string _stamp;  // the file printed on each photo; "" for none
};
