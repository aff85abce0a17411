#pragma once
// What a saved war may say. The rules trust their records, so whatever comes from a file is asked first. Numbers that are merely too large
// are cut down; what can't be a war is refused.
#include "battlemode/war.h"

struct WarCheck {
    static void countries(const War& war,
                          const std::vector<War::CountryRef>& countries); // of its scenario; throws BadBytes, as the next one
    static void rest(War& war);                                           // with its countries, and what all its parts hold
};
