#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Native/CameraViewBridge.h"
#include "engine/scene/Node.h"
#include <functional>
#include <vector>

class CSLoading;

// Hands the chosen characters to the device's camera view, which shows them over the camera's picture. Each is rendered
// in all its poses to transparent picture files, which are deleted with this node.
class ARCamera : public engine::Node {
public:
    // Asks for the permissions first. `onClose` is called when the view closes, is refused or cannot start.
    static void launchARCamera(engine::Node* scene, std::function<void()> onClose);
    void onEnter() override;
    void onExit() override;

private:
    // A figure in a pose, standing on its canvas.
    struct Subject {
        engine::Node* figure;
        engine::Size canvas;
    };
    // A subject to be rendered to one file. It is built only then.
    struct Shot {
        std::size_t group;
        std::string file;
        std::function<Subject()> pose;
    };
    void askPermissions();
    void refuse(const std::string& message);
    void planShots();
    void addStoryShots(const StoryCharaSeqDTO& who);
    void addFigureShots(const ARImageDTO& who);
    void addShot(std::function<Subject()> pose);
    void takeShots();
    void openView();
    void copyStamp(const std::string& picture);
    void close();

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Shot> _shots;
    std::size_t _next = 0;
    std::vector<NativeExt::CameraViewBridge::PathList> _pictures;  // one group for each figure
    std::string _stamp;
};
