// The part of AlbumService for the photos.
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "engine/io/Files.h"
#include <algorithm>
#include <regex>
#include <set>

using Photo = PlayerCaptureCharaEntity;
using SubPhoto = PlayerCaptureSubCharaEntity;

// Refuses names with a folder, since a manipulated save could make the game show or delete any file.
static bool isPhotoName(const std::string& file) {
    return file.ends_with(".jpg") && file.find_first_of("/\\") == std::string::npos;
}
static std::string pathOf(const std::string& file) { return engine::writablePath() + file; }

static bool areOnSamePage(const Photo& a, const Photo& b) { return a.chara_id == b.chara_id; }
static bool areOnSamePage(const SubPhoto&, const SubPhoto&) { return true; }

// The new photo comes first on its page of the album, where the others move back by one place.
template <class Row> static bool save(Row photo) {
    std::vector<Row> photos = allRows<Row>();  // in the order of their ids
    photo.id = photos.empty() ? 1 : photos.back().id + 1;
    photo.album_order = 1;
    for (Row& other : photos)
        if (areOnSamePage(other, photo)) ++other.album_order;
    photos.push_back(photo);
    // With isDeleteAll, `photos` replaces all stored rows, as the order of the other photos has changed, too.
    const int error = PlayerDAO<Row>::getInstance()->insertMultipleRecords(photos, /*isDeleteAll=*/true);
    return error == 0;
}

bool AlbumService::saveCaptureChara(int roomId, CharaType chara, std::int64_t capturedAt, const std::string& file) {
    Photo photo;
    photo.room_id = roomId;
    photo.chara_id = idOf(chara);
    photo.filePath = file;
    photo.capturedAt = capturedAt;
    return save(photo);
}

bool AlbumService::saveCaptureSubChara(int roomId, SubCharaType chara, std::int64_t capturedAt,
                                       const std::string& file) {
    SubPhoto photo;
    photo.room_id = roomId;
    photo.sub_chara_id = idOf(chara);
    photo.filePath = file;
    photo.capturedAt = capturedAt;
    return save(photo);
}

// Files are missing after a move to another device, for example.
template <class Row> static void deletePhotosWithoutFile(std::vector<Row>& photos) {
    std::vector<Row> withFile, withoutFile;
    for (const Row& photo : photos) {
        const bool hasFile = isPhotoName(photo.filePath) && engine::fileExists(pathOf(photo.filePath));
        if (hasFile)
            withFile.push_back(photo);
        else
            withoutFile.push_back(photo);
    }
    if (withoutFile.empty()) return;
    Transaction transaction;  // much faster than one for each photo
    for (const Row& photo : withoutFile)
        PlayerDAO<Row>::getInstance()->deleteBySentence("id = ?", {std::to_string(photo.id)});
    transaction.commit();
    photos = withFile;
}

std::vector<Photo> AlbumService::getCaptureCharaEntityList(CharaType chara) {
    auto photos = rowsWhere<Photo>([chara](const Photo& photo) { return photo.chara_id == idOf(chara); });
    deletePhotosWithoutFile(photos);
    std::ranges::stable_sort(photos, {}, &Photo::album_order);
    return photos;
}

std::vector<SubPhoto> AlbumService::getCaptureSubCharaEntityList() {
    auto photos = allRows<SubPhoto>();
    deletePhotosWithoutFile(photos);
    std::ranges::stable_sort(photos, {}, &SubPhoto::album_order);
    return photos;
}

template <class Row> static void remove(const Row& photo) {
    const int error = PlayerDAO<Row>::getInstance()->deleteBySentence("id = ?", {std::to_string(photo.id)});
    if (error != 0) return;  // the album still lists the photo, so its file is needed
    if (isPhotoName(photo.filePath)) engine::removeFile(pathOf(photo.filePath));
}

void AlbumService::deleteCaptureChara(const Photo& photo) { remove(photo); }
void AlbumService::deleteCaptureSubChara(const SubPhoto& photo) { remove(photo); }

// Does nothing unless `ids` has each photo exactly once.
template <class Row> static void reorder(const std::vector<int>& ids) {
    auto rows = allRows<Row>();
    if (rows.size() != ids.size()) return;
    std::vector<Row> ordered;
    for (int id : ids) {
        const auto row = std::ranges::find(rows, id, &Row::id);
        if (row == rows.end()) return;
        ordered.push_back(*row);
        ordered.back().album_order = static_cast<int>(ordered.size());
        rows.erase(row);  // so that a repeated id is not found again
    }
    PlayerDAO<Row>::getInstance()->insertMultipleRecords(ordered, /*isDeleteAll=*/true);
}

void AlbumService::reorderCaptureCharaEntityList(const std::vector<int>& ids) { reorder<Photo>(ids); }
void AlbumService::reorderCaptureSubCharaEntityList(const std::vector<int>& ids) { reorder<SubPhoto>(ids); }

void AlbumService::finishAlbumTutorial() {
    player().is_finished_album_tutorial = true;
    game()->savePlayerData();
}

void AlbumService::cleanUpPhotosAtNextStart() {
    bool& isCleanupDone = player().is_deleted_unused_capture_file;
    if (!isCleanupDone) return;
    isCleanupDone = false;
    game()->savePlayerData();
}

static std::set<std::string> listUsedPhotoFiles() {
    std::set<std::string> files;
    for (const Photo& photo : allRows<Photo>()) files.insert(photo.filePath);
    for (const SubPhoto& photo : allRows<SubPhoto>()) files.insert(photo.filePath);
    return files;
}

void AlbumService::deleteUnusedCaptureFile() {
    bool& isCleanupDone = player().is_deleted_unused_capture_file;  // cleanUpPhotosAtNextStart() resets it
    if (isCleanupDone) return;
    const std::set<std::string> usedFiles = listUsedPhotoFiles();
    const bool couldReadAllTables = !db::hasSavingStopped();  // saving stops as soon as a table cannot be read
    if (!couldReadAllTables) return;  // else photos whose rows could not be read would be deleted

    static const std::regex photoName("[0-9]{10}\\.jpg");  // photos are named by the time when they were taken
    for (const std::string& file : engine::filesIn(engine::writablePath()))
        if (std::regex_match(file, photoName) && !usedFiles.contains(file)) engine::removeFile(pathOf(file));
    isCleanupDone = true;
    game()->savePlayerData();
}
