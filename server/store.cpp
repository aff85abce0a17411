#include "store.h"

#include "engine/scene/files.h"

#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <random>
#include <sqlite3.h>
#include <sstream>
#include <stdexcept>
#include <unistd.h>

namespace {
// A second game may run beside this one, with a server on the same file.
constexpr const char* tables = R"(PRAGMA busy_timeout = 2000;
    BEGIN IMMEDIATE;
    CREATE TABLE IF NOT EXISTS backups (type TEXT, id TEXT, game TEXT, image BLOB NOT NULL, played INTEGER NOT NULL, saved INTEGER NOT NULL,
                                        player TEXT NOT NULL, version TEXT NOT NULL, PRIMARY KEY (type, id, game));
    CREATE TABLE IF NOT EXISTS gifts (code TEXT PRIMARY KEY, reward INTEGER NOT NULL, uses INTEGER NOT NULL);
    CREATE TABLE IF NOT EXISTS redeemed (code TEXT, mark TEXT, PRIMARY KEY (code, mark));
    CREATE TABLE IF NOT EXISTS invites (code TEXT PRIMARY KEY, accepted INTEGER NOT NULL DEFAULT 0, entered INTEGER NOT NULL DEFAULT 0);
    CREATE TABLE IF NOT EXISTS facts (name TEXT PRIMARY KEY, value INTEGER NOT NULL);
    COMMIT;)";
// Whether it is whole: the last answer is "ok".
constexpr const char* test = R"(SELECT type, id, game, image, played, saved, player, version FROM backups LIMIT 0;
    SELECT code, reward, uses FROM gifts LIMIT 0;
    SELECT code, mark FROM redeemed LIMIT 0;
    SELECT code, accepted, entered FROM invites LIMIT 0;
    SELECT name, value FROM facts LIMIT 0;
    PRAGMA quick_check(1);)";

std::string randomCode()
{
    constexpr std::string_view signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789"; // without those that look alike
    std::random_device random;
    std::string code;
    while (code.size() < 6) code += signs[random() % signs.size()];
    return code;
}
}

// A statement with its values bound, never pasted into it.
class Store::Query {
public:
    template<class... V> Query(sqlite3* db, const char* sql, const V&... values) : db_(db)
    {
        check(sqlite3_prepare_v2(db, sql, -1, &statement_, nullptr));
        int place = 0;
        (bind(++place, values), ...);
    }
    ~Query() { sqlite3_finalize(statement_); }
    Query(const Query&) = delete;

    bool next() // a row, until there is none
    {
        const int result = sqlite3_step(statement_);
        if (result != SQLITE_ROW && result != SQLITE_DONE) check(result);
        return result == SQLITE_ROW;
    }
    // Carries it out; how many rows it changed.
    int run()
    {
        next();
        return sqlite3_changes(db_);
    }
    [[nodiscard]] std::int64_t number(int column) const { return sqlite3_column_int64(statement_, column); }
    [[nodiscard]] std::string text(int column) const
    {
        const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement_, column));
        return bytes ? std::string(bytes, std::size_t(sqlite3_column_bytes(statement_, column))) : std::string();
    }

private:
    void check(int result) const
    {
        if (result != SQLITE_OK) throw std::runtime_error(sqlite3_errmsg(db_));
    }
    void bind(int place, std::int64_t value) { check(sqlite3_bind_int64(statement_, place, value)); }
    void bind(int place, const std::string& value)
    {
        check(sqlite3_bind_text(statement_, place, value.data(), int(value.size()), SQLITE_TRANSIENT));
    }
    sqlite3* db_;
    sqlite3_stmt* statement_ = nullptr;
};

Store::Store(const std::string& file) : db_(nullptr, sqlite3_close)
{
    if (!open(file)) {
        db_.reset();
        const std::string aside = engine::setAside(file);
        std::filesystem::remove(file + "-journal"); // it must not be played back into the new one
        std::fprintf(stderr, "%s can't be read. It lies in %s now, and a new one begins\n", file.c_str(), aside.c_str());
        if (!open(file)) throw std::runtime_error(file + " can't be used");
    }
    // A clock that stood ahead is believed no longer than it does.
    Query(db_.get(), "INSERT INTO facts VALUES ('founded', ?) ON CONFLICT (name) DO UPDATE SET value = min(value, excluded.value)",
          std::int64_t(std::time(nullptr)))
        .run();
}

bool Store::open(const std::string& file)
{
    sqlite3* db = nullptr;
    int result = sqlite3_open(file.c_str(), &db);
    db_.reset(db);
    std::string verdict;
    const auto hear = [](void* told, int, char** texts, char**) {
        *static_cast<std::string*>(told) = texts[0] ? texts[0] : "";
        return 0;
    };
    for (const char* sql : {tables, test}) // each at once: quick to start
        if (result == SQLITE_OK) result = sqlite3_exec(db, sql, hear, &verdict, nullptr);
    if (result == SQLITE_OK) return verdict == "ok";
    if (result == SQLITE_NOTADB || result == SQLITE_CORRUPT || result == SQLITE_ERROR) return false;
    if (result == SQLITE_READONLY && ::access(file.c_str(), W_OK) == 0) return false; // only its damaged head says so
    throw std::runtime_error(file + ": " + sqlite3_errmsg(db));
}

Store::~Store() = default;

void Store::keep(const Account& account, const Backup& backup)
{
    const std::lock_guard lock(mutex_);
    Query(db_.get(), "INSERT OR REPLACE INTO backups VALUES (?, ?, ?, ?, ?, ?, ?, ?)", account.type, account.id, account.game, backup.image,
          backup.playTime, backup.savedAt, backup.playerName, backup.appVersion)
        .run();
}

std::optional<Backup> Store::backup(const Account& account)
{
    const std::lock_guard lock(mutex_);
    Query found(db_.get(), "SELECT image, played, saved, player, version FROM backups WHERE type = ? AND id = ? AND game = ?", account.type,
                account.id, account.game);
    if (!found.next()) return {};
    return Backup{found.text(0), found.number(1), found.number(2), found.text(3), found.text(4)};
}

void Store::addGiftCodes(const std::string& file)
{
    const std::lock_guard lock(mutex_);
    Query(db_.get(), "BEGIN").run();
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string code;
        std::int64_t reward = 0, uses = 0;
        if (line.starts_with('#') || !(words >> code >> reward >> uses)) continue;
        Query(db_.get(), "INSERT OR IGNORE INTO gifts VALUES (?, ?, ?)", code, reward, uses).run();
    }
    Query(db_.get(), "COMMIT").run();
}

std::optional<int> Store::redeem(const std::string& giftCode, const std::string& mark)
{
    const std::lock_guard lock(mutex_);
    Query(db_.get(),
          "INSERT OR IGNORE INTO redeemed SELECT code, ?2 FROM gifts"
          " WHERE code = ?1 AND uses > (SELECT count(*) FROM redeemed WHERE code = ?1)",
          giftCode, mark)
        .run();
    Query found(db_.get(), "SELECT reward FROM gifts JOIN redeemed USING (code) WHERE code = ? AND mark = ?", giftCode, mark);
    if (!found.next()) return {};
    return int(found.number(0));
}

std::string Store::newInviteCode()
{
    const std::lock_guard lock(mutex_);
    std::string code;
    do code = randomCode();
    while (Query(db_.get(), "INSERT OR IGNORE INTO invites (code) VALUES (?)", code).run() == 0);
    return code;
}

std::optional<int> Store::invitations(const std::string& code)
{
    const std::lock_guard lock(mutex_);
    Query found(db_.get(), "SELECT accepted FROM invites WHERE code = ?", code);
    if (!found.next()) return {};
    return int(found.number(0));
}

Invited Store::invite(const std::string& friendsCode, const std::string& ownCode)
{
    const std::lock_guard lock(mutex_);
    if (friendsCode == ownCode) return Invited::ownCode;
    const auto known = [&](const std::string& code) { return Query(db_.get(), "SELECT 1 FROM invites WHERE code = ?", code).next(); };
    if (!known(friendsCode) || !known(ownCode)) return Invited::wrongCode;
    // One statement for both codes, so that a sudden end leaves neither or both.
    Query(db_.get(),
          "UPDATE invites SET entered = iif(code = ?1, (SELECT rowid FROM invites WHERE code = ?2), entered),"
          " accepted = accepted + (code = ?2) WHERE code IN (?1, ?2) AND (SELECT entered FROM invites WHERE code = ?1) = 0",
          ownCode, friendsCode)
        .run();
    Query entered(db_.get(), "SELECT 1 FROM invites WHERE code = ? AND entered = (SELECT rowid FROM invites WHERE code = ?)", ownCode,
                  friendsCode);
    return entered.next() ? Invited::accepted : Invited::second;
}

std::int64_t Store::foundedAt()
{
    const std::lock_guard lock(mutex_);
    Query found(db_.get(), "SELECT value FROM facts WHERE name = 'founded'");
    found.next();
    return found.number(0);
}
