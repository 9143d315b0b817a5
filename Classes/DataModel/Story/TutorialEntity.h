#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Story/TutorialPhase.h"

struct TutorialEntity {
    TABLE("tutorial")
    COLUMN(int, id)
    COLUMN(TutorialPhase, phase)
    COLUMN(std::string, words)
    COLUMN(std::string, words2)  // replaces `words` if the first throw is a 1
    COLUMN(float, param_1)
    COLUMN(float, param_2)
    COLUMN(int, chara_id)
    COLUMN(int, clothes)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
    COLUMN(std::string, voice_path)
};
