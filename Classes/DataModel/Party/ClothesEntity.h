#pragma once
#include "DataModel/DAO/Columns.h"

struct ClothesEntity {
    TABLE("clothes")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, type)
    COLUMN(std::string, name)
    COLUMN(std::string, description)
    COLUMN(std::string, plist_name)   // the sprite sheet
    COLUMN(std::string, special_csb)  // the layout of a character in these clothes; "": the usual one
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)

    std::string file() const { return plist_name.empty() ? "" : plist_name + ".plist"; }
};
