#pragma once
#include "DataModel/DAO/Columns.h"

// Event items that a square may give, and the text that tells of them.
struct EventSquareEntity {
    TABLE("event_square")
    COLUMN(int, id)
    COLUMN(int, area_id)
    COLUMN(int, type)
    COLUMN(std::string, image_path)
    COLUMN(int, earnings)
    COLUMN(std::string, text)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)

    const std::string& file() const { return image_path; }
};
