#pragma once
// What the server keeps, in one SQLite file. Each operation is whole or has not happened; threads may call them at once.
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

struct sqlite3;

struct Account {
    std::string type, id, game;
};

struct Backup {
    std::string image;
    std::int64_t playTime = 0, savedAt = 0; // seconds played; milliseconds since 1970 in UTC
    std::string playerName, appVersion;
};

enum class Invited { accepted, wrongCode, ownCode, second };

class Store {
public:
    // A damaged file is set aside, and a new one begins. Throws std::runtime_error when it can't be used otherwise.
    explicit Store(const std::string& file);
    ~Store();

    void keep(const Account& account, const Backup& backup); // in place of an earlier one
    [[nodiscard]] std::optional<Backup> backup(const Account& account);

    // From a list of codes, "CODE REWARD USES" a line; those that are known already stay as they are.
    void addGiftCodes(const std::string& file);
    // None: wrong or used up. Who asks again with the same mark, since no answer reached him, gets the same answer.
    [[nodiscard]] std::optional<int> redeem(const std::string& giftCode, const std::string& mark);

    [[nodiscard]] std::string newInviteCode();
    [[nodiscard]] std::optional<int> invitations(const std::string& code);      // friends who entered it
    Invited invite(const std::string& friendsCode, const std::string& ownCode); // the same friend's again: accepted, and counted once

    [[nodiscard]] std::int64_t foundedAt(); // seconds since 1970

private:
    class Query;
    bool open(const std::string& file); // false when it is damaged
    std::mutex mutex_;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> db_;
};
