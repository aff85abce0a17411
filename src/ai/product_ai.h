#pragma once
// On a building that raises units: what it can raise for whom, and what the computer chooses.
#include "units/pieces_logic.h"

class ProductAI : public Component {
public:
    ProductRecord mRecord;
    int m_roundCount = 0; // turns since it has raised something

    void excuteProduct();                                                        // once in each turn of its country
    [[nodiscard]] std::vector<int> getProductListByCountryId(int country) const; // ids of pieces.xml
    [[nodiscard]] bool handleAiCondition(const PAILogicData& node) const;
    [[nodiscard]] bool willProductAtThisTurn() const { return m_roundCount > 0; }

private:
    [[nodiscard]] PiecesLogic& building() const { return node().the<PiecesLogic>(); }
    [[nodiscard]] const ProductConfig* getProductConfigByCountryId(int country) const;
    [[nodiscard]] pai_action getAiAction(const ProductAIData* tree) const;
    [[nodiscard]] pai_action decide(const ProductConfig& config);
    [[nodiscard]] int choose(pai_action action, const std::vector<int>& list) const; // -1 for nothing
    [[nodiscard]] bool makeRoom() const;
    void ProductPieces(int type, int rank);
};
