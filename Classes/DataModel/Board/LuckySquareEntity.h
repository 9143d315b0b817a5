#pragma once
#include "DataModel/DAO/Columns.h"

struct LuckySquareEntity {
    TABLE("lucky_square")
    COLUMN(int, id)
    COLUMN(int, area_id)  // 0: squares on every board
    COLUMN(int, type)
    COLUMN(std::string, image_path)
    COLUMN(int, earnings)
    COLUMN(std::string, text)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)

    const std::string& file() const { return image_path; }
};
