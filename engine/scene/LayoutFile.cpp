#include "engine/scene/LayoutFile.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/scene/LayoutElement.h"
#include "engine/scene/LayoutValues.h"
#include <map>

namespace engine {

namespace {

constexpr int maxNodes = 10000, maxDepth = 100;

Vec2 readOrigin(const LayoutElement& element) {
    std::tuple<Vec2> origin;
    if (!readAll(element["origin"], origin))
        logError("%s: \"%s\" is no value for origin", element.location.c_str(), element["origin"].c_str());
    return std::get<0>(origin);
}

void readNodeWithoutChildren(NodePlan& node, const LayoutElement& element) {
    node.make = findNodeFactory(element.elementName);
    node.settings = readSettings(element);
    if (element.has("origin")) node.origin = readOrigin(element);
    if (element.has("layout")) node.layout = readLayoutFile(element["layout"], element.location);
}

// Leaves out what it cannot read, so that the player can still use the rest of the screen.
void readNode(LayoutFile& file, NodePlan& node, const LayoutElement& element, int depth) {
    readNodeWithoutChildren(node, element);
    ++file.nodeCount;
    if (node.layout) file.nodeCount += node.layout->nodeCount;  // another layout file, shown inside this one
    for (auto& child : element.children) {
        // readAnimations() reads the animations of the root. Animations elsewhere are unknown elements.
        const bool isRootAnimation = child.isAnimation() && depth == 0;
        if (isRootAnimation) continue;
        if (!findNodeFactory(child.elementName)) {
            logError("%s: there is no element <%s>", child.location.c_str(), child.elementName.c_str());
            continue;
        }
        const bool isTooLarge = depth == maxDepth || file.nodeCount >= maxNodes;
        if (isTooLarge) {
            logError("%s: the layout is too large", child.location.c_str());
            return;  // the layout then lacks this child and the following ones
        }
        readNode(file, node.children.emplace_back(), child, depth + 1);
    }
}

struct CachedFile {
    std::shared_ptr<const LayoutFile> file;  // null when it is missing or broken
    bool isBeingRead = false;
};
std::map<std::string, CachedFile>& cache = *new std::map<std::string, CachedFile>;

// A layout file describes a screen or a part of it: its pictures, texts and animations.
std::shared_ptr<const LayoutFile> read(const std::string& name, const LayoutElement& root) {
    if (root.elementName != "layout") {
        logError("%s: a file begins with <layout>, not <%s>", root.location.c_str(), root.elementName.c_str());
        return nullptr;
    }
    for (std::string_view sheet : splitWords(root["sheets"])) loadSpriteSheet(std::string(sheet));
    auto file = std::make_shared<LayoutFile>();
    file->name = name;
    readNode(*file, file->root, root, /*depth=*/0);
    file->animations = readAnimations(root);
    return file;
}

}  // namespace

// Only the first call reads the file. If it is missing or broken, that call logs an error, and all later ones return
// null, too. `referrer` is where the file is mentioned, such as a line of another layout.
std::shared_ptr<const LayoutFile> readLayoutFile(const std::string& file, const std::string& referrer) {
    auto [entry, isNew] = cache.try_emplace(file);
    CachedFile& cached = entry->second;
    if (isNew) {
        cached.isBeingRead = true;
        if (auto root = readLayoutElement(file, referrer)) cached.file = read(file, *root);
        cached.isBeingRead = false;
    } else if (cached.isBeingRead) {
        // The layout contains itself, maybe through other layouts: the reading would never end.
        logError("%s: \"%s\" stands in itself", referrer.c_str(), file.c_str());
        return nullptr;
    }
    return cached.file;
}

void forgetLayoutFiles() { cache.clear(); }

}  // namespace engine
