#pragma once
// Who stands in the battle, by country and in the order in which they came; one for each battle.
#include "board/battle_records.h"
#include "units/pieces_logic.h"

class PieceManager {
public:
    static void init(BoardLogic& board);
    static void Destory();
    static inline std::unique_ptr<PieceManager> mInstance; // none outside a battle

    // An object of this type without a place: with its figure and marks, or as the bare rules where nobody looks.
    [[nodiscard]] static Node& createPieces(const PiecesConfig& type, Node& parent);

    static void addPieces(PiecesLogic& unit, int country);
    // Off its tile and out of the registry at once; what is seen of it goes with its fall.
    void removePiece(Unit unit);
    // It belongs to another country now, with all that follows from it: lists, camp, counters, its flag and its mark on the minimap.
    void onPiecesCountryChanged(PiecesLogic& unit, int from, int to);

    // ---- from files
    static void place(PiecesLogic& unit, Tile tile, Slot slot); // on its tile
    [[nodiscard]] std::vector<MissionPiece> saveToBuffer() const;
    void loadFromBuffer(const std::vector<MissionPiece>& pieces); // throws BadBytes for a tile that does not exist
    void begin();                                                 // once everything is loaded: all units take their place in the battle

    // ---- lookups. Lists by side, type and function hold only who stands on a tile.
    OrderedMap<int, Units> mPieces;
    [[nodiscard]] const Units& getPiecesByCountry(int country) const; // on the board or off it; it changes while it is walked
    [[nodiscard]] bool isPiecesExist(Unit unit) const;
    [[nodiscard]] Units getPiecesByTypeWithCountry(pieces_type type, int country) const;
    [[nodiscard]] Units getPlayerAiPieces() const;
    [[nodiscard]] int getUnUsedUniteNum() const;
    [[nodiscard]] Units getPieceDatasWithFonction(Pfunction function) const;
    [[nodiscard]] Units getPieceDatasWithType(pieces_type type, int camp) const;
    [[nodiscard]] Units getPieceDatasWithTypeByMismatchCamp(pieces_type type, int camp) const;
    [[nodiscard]] Units getPieceDatasByMismatchCamp(int camp) const;
    [[nodiscard]] Units getPieceDatasByCamp(int camp) const;
    [[nodiscard]] Units getPieceDatasWithSupress(const PiecesLogic& unit, int camp) const;
    [[nodiscard]] int getPiecesCount() const;
    [[nodiscard]] Unit getPieceLogicByGuid(int guid) const;

    // ---- for the deployment
    void RefreshFog(Tile tile);
    void AddCanAddAreaId(int tileId);
    void RemoveSpecalTroop(int troopId);

    Handle<BoardLogic> mBoardLogic;
};
