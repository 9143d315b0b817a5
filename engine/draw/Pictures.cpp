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

// This has only the name of the sheet's picture, not the texture: otherwise, that texture would never count as unused.
struct SheetFrame {
    std::string picture;
    SpriteFrame frame;
};

std::unordered_map<std::string, std::string> sheets;  // the path of each loaded sheet, by its name
std::unordered_map<std::string, SheetFrame> frames;   // of all loaded sheets, by name
// How often dropUnusedPictures() was called. The cache uses this as its clock, to keep the textures that were used
// last.
unsigned cacheTime = 0;
float pixelsSinceDrop = 0;  // since the last call of dropUnusedPictures()

float pixelsOf(const Texture* texture) { return texture->resolution().width * texture->resolution().height; }

struct CachedTexture {
    RefPtr<Texture> texture;
    unsigned lastUse = cacheTime;
    bool isUsed() const { return texture->ownerCount() > 1; }  // whether anything but this cache owns the texture

    // Whether a download has replaced the texture's file. This is not checked for a texture that is in use, or was used
    // a short time ago, since looking at the file takes time.
    bool isOutdated() const {
        const bool wasJustUsed = isUsed() || lastUse == cacheTime;
        return !wasJustUsed && texture->isOutdated();
    }
};
// All loaded textures, by fileKey(), or by the name that was given to addPicture(). Never destroyed: textures must not
// be deleted after the GL context, which may be gone when the process ends.
auto& textures = *new std::unordered_map<std::string, CachedTexture>;

void warnOnce(const std::string& name, const char* problem) {
    static std::set<std::string> warned;
    const bool isNew = warned.insert(name).second;
    if (isNew) logWarning("The picture %s %s", name.c_str(), problem);
}

// Returns null when the texture is not there, or when a download has replaced its file.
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

// Otherwise, unused pictures would only be removed when the screen changes, and scrolling through a long list could
// fill the memory before.
void limitUnusedPictures(const Texture* loaded) {
    pixelsSinceDrop += pixelsOf(loaded);
    if (pixelsSinceDrop > maxUnusedPixels) dropUnusedPictures();
}

// A texture in a low resolution, which only lists may show, has a key of its own.
std::string fileKey(const std::string& path, bool isThumbnail) { return isThumbnail ? path + " in a list" : path; }

// With `asThumbnail`, a texture in a low resolution is enough.
Texture* findLoadedFile(const std::string& path, bool asThumbnail) {
    if (Texture* texture = findTexture(fileKey(path, /*isThumbnail=*/false))) return texture;
    return asThumbnail ? findTexture(fileKey(path, /*isThumbnail=*/true)) : nullptr;
}

Texture* loadFile(const std::string& path, bool asThumbnail) {
    Texture* texture = Texture::fromFile(path, asThumbnail);
    if (!texture) return nullptr;
    // A small picture is no thumbnail, even with `asThumbnail`: it keeps its resolution.
    textures[fileKey(path, texture->isThumbnail())] = {texture};
    limitUnusedPictures(texture);
    return texture;
}

Texture* loadTexture(const std::string& name, bool asThumbnail = false) {
    if (Texture* added = findTexture(name)) return added;  // addPicture() has added it under this name, without a file
    const std::string path = fullPath(name);
    if (path.empty()) {
        warnOnce(name, "is missing");
        return nullptr;
    }
    if (Texture* loaded = findLoadedFile(path, asThumbnail)) return loaded;
    Texture* texture = loadFile(path, asThumbnail);
    if (!texture) warnOnce(name, "cannot be read, or is too large");
    return texture;
}

// Reads a text such as "{{2,3},{40,50}}": first the position, then the size.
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

SpriteFrame readFrame(const Value& entry) {
    const auto [x, y, width, height] = readRect(entry["frame"].asText());  // the size is that of the upright picture
    const auto [wholeWidth, wholeHeight] = readPair(entry["sourceSize"].asText());
    // The vector from the middle of the whole picture to the middle of the trimmed one; x points right, and y up.
    const Vec2 offset = readPair(entry["offset"].asText());
    SpriteFrame frame;
    frame.rotated = entry["rotated"].asBool();
    frame.area = frame.rotated ? Rect{x, y, height, width} : Rect{x, y, width, height};
    frame.size = {wholeWidth, wholeHeight};
    const float missingWidth = wholeWidth - width, missingHeight = wholeHeight - height;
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

// The sheet's large picture is only loaded when one of the small ones is first needed.
void loadSpriteSheet(const std::string& plist) {
    const std::string path = fullPath(plist);
    auto entry = sheets.find(plist);
    // The search paths may lead to another file than before, such as a newer one that was downloaded.
    const bool isUpToDate = entry != sheets.end() && entry->second == path;
    if (isUpToDate) return;
    sheets[plist] = path;  // also for a broken sheet, so that the warning below is only logged once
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
    const std::string path = fullPath(file);
    const std::string beside = path.substr(0, path.rfind('/') + 1) + picture;
    return fileExists(beside) ? beside : picture;
}

void addPicture(const std::string& name, Texture* texture) {
    if (texture) textures[name] = {texture};
}

void dropUnusedPictures(float maxPixels) {
    ++cacheTime;
    pixelsSinceDrop = 0;
    std::vector<std::pair<unsigned, std::string>> unused;  // the last use and the key of each unused texture
    for (auto& [key, cached] : textures) {
        if (cached.isUsed())
            cached.lastUse = cacheTime;
        else
            unused.emplace_back(cached.lastUse, key);
    }
    std::ranges::sort(unused, std::greater());  // the most recently used textures come first, and are kept
    float pixels = 0;
    for (auto& [lastUse, key] : unused) {
        pixels += pixelsOf(textures[key].texture);
        if (pixels > maxPixels) textures.erase(key);
    }
}

}  // namespace engine
