#pragma once
// On a building that raises units: what it can raise for whom, and what the computer chooses.
#include "units/pieces_logic.h"

class ProductAI : public Component {
public:
    static void fields(Fields& f);
    void onStart() override;

    ProductRecord mRecord;
    int m_roundCount = 0;

    void excuteProduct(); // once in each turn of its country
    [[nodiscard]] std::vector<int> getProductListByCountryId(int country) const;
};
