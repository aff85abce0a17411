#pragma once

// What the countries of the strategic map have reformed: nothing yet.
struct TechReformManager {
    [[nodiscard]] static int getRecruitPiecesLevel(int /*countryId*/, int /*piecesId*/) { return 0; } // with which a new army begins
};
