#include "engine/base/Log.h"
#include "engine/draw/PictureBeside.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"
#include <algorithm>
#include <cstdio>
#include <set>
#include <unordered_map>

namespace engine {

namespace {

// A small picture in a sprite sheet. Here, frame.texture stays null, and findFrame() loads it by the name `picture`: if
// this list held the texture, it would never count as unused, and would stay in the memory.
struct SheetFrame {
    std::string picture;
    SpriteFrame frame;
};

std::unordered_map<std::string, std::string> sheets;  // the path of each loaded sheet, by name
std::unordered_map<std::string, SheetFrame> frames;   // of all loaded sheets, by name
// The cache's clock: how often dropUnusedPictures() was called.
unsigned cacheTime = 0;
float pixelsSinceDrop = 0;

float pixelsOf(const Texture* texture) { return texture->resolution().width * texture->resolution().height; }

struct CachedTexture {
    RefPtr<Texture> texture;
    unsigned lastUse = cacheTime;
    bool isUsed() const { return texture->ownerCount() > 1; }  // by anything but this cache

    // True after a download has replaced the file. Looking at the file takes time, so textures in recent use are not
    // checked.
    bool isOutdated() const {
        const bool wasJustUsed = isUsed() || lastUse == cacheTime;
        return !wasJustUsed && texture->isOutdated();
    }
};
// Keyed by fileKey(), or by the name that addPicture() was given. Never destroyed: textures must not be deleted after
// the GL context, which may be gone when the process ends.
auto& textures = *new std::unordered_map<std::string, CachedTexture>;

void warnOnce(const std::string& name, const char* problem) {
    static std::set<std::string> warned;
    const bool isNew = warned.insert(name).second;
    if (isNew) logWarning("The picture %s %s", name.c_str(), problem);
}

// Null if it is not loaded, or a download has replaced its file.
Texture* findTexture(const std::string& key) {
    auto entry = textures.find(key);
    if (entry == textures.end()) return nullptr;
    CachedTexture& cached = entry->second;
    if (cached.isOutdated()) {
        textures.erase(entry);
        return nullptr;
    }
    cached.lastUse = cacheTime;
    return cached.texture;
}

// Unused pictures are removed when the screen changes. But before that, scrolling through a long list could fill the
// memory.
void limitUnusedPictures(const Texture* loaded) {
    pixelsSinceDrop += pixelsOf(loaded);
    if (pixelsSinceDrop > maxUnusedPixels) dropUnusedPictures();
}

// A thumbnail has a key of its own: its low resolution is only enough for lists, and other screens must not find it.
std::string fileKey(const std::string& path, bool isThumbnail) { return isThumbnail ? path + " in a list" : path; }

Texture* findLoadedFile(const std::string& path, bool asThumbnail) {
    if (Texture* texture = findTexture(fileKey(path, /*isThumbnail=*/false))) return texture;
    return asThumbnail ? findTexture(fileKey(path, /*isThumbnail=*/true)) : nullptr;
}

Texture* loadFile(const std::string& path, bool asThumbnail) {
    Texture* texture = Texture::fromFile(path, asThumbnail);
    if (!texture) return nullptr;
    // Only lists may show a thumbnail, so it has another key. Small pictures are loaded whole, even with `asThumbnail`.
    textures[fileKey(path, texture->isThumbnail())] = {texture};
    limitUnusedPictures(texture);  // counts its pixels; after too many, drops pictures that nobody shows
    return texture;
}

// Loads a picture, unless it is in the memory already. With `asThumbnail`, a large one gets a low resolution, which is
// enough for a long list.
Texture* loadTexture(const std::string& name, bool asThumbnail = false) {
    if (Texture* added = findTexture(name)) return added;  // has no file: the game has made it, and called addPicture()
    const std::string path = fullPath(name);
    if (path.empty()) {
        warnOnce(name, "is missing");
        return nullptr;
    }
    if (Texture* loaded = findLoadedFile(path, asThumbnail)) return loaded;  // by an earlier call
    Texture* texture = loadFile(path, asThumbnail);
    if (!texture) warnOnce(name, "cannot be read, or is too large");
    return texture;
}

Rect readRect(const std::string& text) {
    Rect r;
    std::sscanf(text.c_str(), "{{%f,%f},{%f,%f}}", &r.x, &r.y, &r.width, &r.height);
    return r;
}

Vec2 readPair(const std::string& text) {
    Vec2 pair;
    std::sscanf(text.c_str(), "{%f,%f}", &pair.x, &pair.y);
    return pair;
}

// Reads where a small picture is in its sprite sheet. To save room, the sheet leaves out the picture's transparent
// edges, and some pictures lie on their side.
SpriteFrame readFrame(const Value& entry) {
    // The width and the height are those of the upright picture.
    const auto [x, y, width, height] = readRect(entry["frame"].asText());
    const auto [wholeWidth, wholeHeight] = readPair(entry["sourceSize"].asText());
    // From the middle of the whole picture to that of the trimmed one; y points up.
    const Vec2 offset = readPair(entry["offset"].asText());
    SpriteFrame frame;
    frame.rotated = entry["rotated"].asBool();
    frame.area = frame.rotated ? Rect{x, y, height, width} : Rect{x, y, width, height};
    frame.size = {wholeWidth, wholeHeight};
    const float missingWidth = wholeWidth - width, missingHeight = wholeHeight - height;
    // If the trimmed picture was in the middle, half is missing on each side.
    frame.trimmedLeftBottom = {missingWidth / 2 + offset.x, missingHeight / 2 + offset.y};
    return frame;
}

// `path` is the sheet's property list, beside its large picture.
void addFrames(const std::string& path, const Value& sheet) {
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    const std::string picture = folder + sheet["metadata"]["textureFileName"].asText();
    for (auto& [name, value] : sheet["frames"].asMap()) {
        const SpriteFrame frame = readFrame(value);
        const bool isEmpty = frame.size.width <= 0 || frame.size.height <= 0;
        if (!isEmpty) frames[name] = {picture, frame};
    }
}

}  // namespace

// Reads where each small picture is in a sprite sheet, a large picture that contains many small ones. The large one is
// only loaded when a small one is needed.
void loadSpriteSheet(const std::string& plist) {
    const std::string path = fullPath(plist);
    auto entry = sheets.find(plist);
    // The sheet is read again if a download has brought a newer file, to which fullPath() now leads.
    const bool isUpToDate = entry != sheets.end() && entry->second == path;
    if (isUpToDate) return;
    sheets[plist] = path;  // also for a broken sheet, to warn only once
    const std::optional<Value> sheet = path.empty() ? std::nullopt : readPropertyList(path);
    if (sheet)
        addFrames(path, *sheet);
    else
        logWarning("The sprite sheet %s is missing or broken", plist.c_str());
}

SpriteFrame findFrame(const std::string& name) {
    auto entry = frames.find(name);
    if (entry == frames.end()) return {};
    SpriteFrame frame = entry->second.frame;
    frame.texture = loadTexture(entry->second.picture);
    return frame.texture ? frame : SpriteFrame{};
}

SpriteFrame loadPicture(const std::string& name) {
    if (name.empty() || frames.contains(name)) return findFrame(name);
    const bool asThumbnail = ScopedThumbnailLoading::count > 0;
    return frameOf(loadTexture(name, asThumbnail));
}

std::string pictureBeside(const std::string& file, const std::string& picture) {
    const bool hasFolder = picture.find('/') != picture.npos;
    if (hasFolder) return picture;
    const std::string beside = file.substr(0, file.rfind('/') + 1) + picture;
    return fileExists(beside) ? beside : picture;
}

void addPicture(const std::string& name, Texture* texture) {
    if (texture) textures[name] = {texture};
}

// Frees memory, mostly when the screen changes. Pictures that no node shows any more may stay, up to `maxPixels` in
// all, in case the next screen needs them.
void dropUnusedPictures(float maxPixels) {
    ++cacheTime;  // counts the calls, to tell which pictures were used last
    pixelsSinceDrop = 0;
    std::vector<std::pair<unsigned, std::string>> unused;  // last use and key
    for (auto& [key, cached] : textures) {
        if (cached.isUsed())
            cached.lastUse = cacheTime;
        else
            unused.emplace_back(cached.lastUse, key);
    }
    std::ranges::sort(unused, std::greater());  // the last used come first, and are kept
    float pixels = 0;
    for (auto& [lastUse, key] : unused) {
        pixels += pixelsOf(textures[key].texture);
        if (pixels > maxPixels) textures.erase(key);
    }
}

}  // namespace engine
