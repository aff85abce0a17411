#include "engine/scene/engine.h"
#include "engine/scene/saving.h"
#include "folder.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace engine;

TEST(Numbers, AreWrittenShortAndReadStrictly)
{
    const std::pair<float, const char*> written[] = {{1.5f, "1.5"}, {0.1f, "0.1"},    {1234567.f, "1234567"},    {-0.f, "0"},
                                                     {3, "3"},      {1e-3f, "0.001"}, {100000000.f, "100000000"}};
    for (const auto& [value, text] : written) EXPECT_EQ(toText(value), text);
    int n = 7;
    for (const char* bad : {"", "1.5", "1,5", "x", "99999999999", "1 2"}) EXPECT_FALSE(parse(bad, n)) << bad;
    EXPECT_TRUE(parse(" +12 ", n) && n == 12);
    float f = 0;
    EXPECT_TRUE(parse("-1.5e2", f) && f == -150);
    EXPECT_FALSE(parse("nan", f));
    Color c;
    EXPECT_TRUE(parse("#ff000080", c) && c.r == 1 && c.a == 128 / 255.f);
    EXPECT_EQ(split("a,,b", ',').size(), 3u);
    EXPECT_EQ(split("", ',').size(), 1u);
}

TEST(Dates, HaveTheGeneralText)
{
    const DateTime date(2024, 3, 7, 21, 5, 31);
    EXPECT_EQ(date.text(), "3/7/2024 9:05:31 PM");
    EXPECT_EQ(DateTime::parse(date.text()), date);
    EXPECT_EQ(DateTime(2024, 1, 1).text(), "1/1/2024 12:00:00 AM");
    EXPECT_EQ(DateTime().text(), "1/1/0001 12:00:00 AM");
    EXPECT_EQ(DateTime::parse("1/1/2024"), DateTime(2024, 1, 1));
    EXPECT_EQ(date.dayOfWeek(), 4);
    EXPECT_EQ(DateTime(1970, 1, 1).ticks(), 621355968000000000);
    for (const char* bad : {"", "2/30/2024", "3/7/2024 25:00:00", "3/7/2024 13:00:00 PM", "nonsense", "3/7/2024 9:05 PM"})
        EXPECT_FALSE(DateTime::parse(bad)) << bad;
    DateTime::setNow(date, 3600);
    EXPECT_EQ(DateTime::utcNow().hour(), 20);
    DateTime::setNow({});
    ::setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0", 1);
    ::tzset();
    EXPECT_EQ(DateTime(2024, 1, 1, 12).toLocal().hour(), 13);
    EXPECT_EQ(DateTime(2024, 7, 1, 12).toLocal().hour(), 14); // as the clocks stood then
    ::unsetenv("TZ");
    ::tzset();
}

TEST(ByteRecords, ReadBackWhatWasWritten)
{
    ByteWriter inner, out;
    inner.write(std::string(200, 'x'));
    out.write(std::int32_t(-2));
    out.write(true);
    out.write("né");
    out.block(inner);
    out.write(1.5f);
    ByteReader in(out.bytes());
    EXPECT_EQ(in.read<std::int32_t>(), -2);
    EXPECT_TRUE(in.read<bool>());
    EXPECT_EQ(in.read<std::string>(), "né");
    ByteReader block = in.block();
    EXPECT_EQ(block.read<std::string>().size(), 200u);
    EXPECT_THROW((void)block.read<bool>(), BadBytes);
    EXPECT_EQ(in.read<float>(), 1.5f);
    EXPECT_TRUE(in.atEnd());
    const Bytes huge{0xFF, 0xFF, 0xFF, 0x7F, 1};
    EXPECT_THROW((void)ByteReader(huge).block(), BadBytes);
    EXPECT_THROW((void)ByteReader(huge).read<std::string>(), BadBytes);
}

TEST(Randoms, IncludeAndExcludeTheirEnds)
{
    Random random(1);
    bool low = false, high = false;
    for (int i = 0; i < 1000; ++i) {
        const int n = random.range(-1, 2);
        EXPECT_TRUE(n >= -1 && n <= 1);
        low |= n == -1;
        high |= n == 1;
    }
    EXPECT_TRUE(low && high);
    EXPECT_EQ(random.range(3, 3), 3);
}

TEST(ResourcePaths, IgnoreCaseAndExtension)
{
    const Folder folder({{"UI/Button@2x.png", "png"}, {"UI/Button.picture.xml", "xml"}, {"msg.txt", "hello"}});
    EXPECT_TRUE(Resources::file("ui/button", {"@2x.png", ".png"}));
    EXPECT_FALSE(Resources::file("ui/button", {".png"}));
    EXPECT_EQ(Resources::text("MSG"), "hello");
    EXPECT_EQ(Resources::below("ui"), std::vector<std::string>{"UI/Button"});
    EXPECT_THROW((void)Resources::text("none"), BadResource);
}

TEST(SavedFiles, LandInOrderAndTellWhenTheyDont)
{
    const Folder folder(std::vector<std::pair<std::string, std::string>>{{"kept", "old"}});
    const std::string file = (folder.path / "kept").string(), lost = (folder.path / "nowhere/kept").string();
    const auto bytes = [](int i) { return Bytes(2000, std::uint8_t(i)); };
    for (int i = 0; i <= 50; ++i) saveFileSoon(file, bytes(i));
    EXPECT_EQ(readFile(file), bytes(50));
    saveFileSoon(file, bytes(1));
    EXPECT_TRUE(saveFile(file, bytes(2)));
    EXPECT_EQ(readFile(file), bytes(2));
    EXPECT_FALSE(readFile(""));
    EXPECT_FALSE(savingBeganToFail());
    const LogCapture log;
    saveFileSoon(lost, bytes(1));
    finishSaving(lost);
    EXPECT_TRUE(savingBeganToFail() && !savingBeganToFail() && log.has(lost));
    finishSaving(); // gives it up
}

TEST(SavedFiles, OfAFullDiskAreThereAllTheSameAndLandWhenThereIsRoom)
{
    const Folder folder(std::vector<std::pair<std::string, std::string>>{{"kept", "old"}});
    const std::string kept = (folder.path / "kept").string(), fresh = (folder.path / "fresh").string();
    const auto bytes = [](int i) { return Bytes(2000, std::uint8_t(i)); };
    const auto onDisk = [](const std::string& file) { return std::filesystem::exists(file) ? std::filesystem::file_size(file) : 0; };
    const auto full = [&](bool is) {
        for (const std::string& file : {kept, fresh})
            is ? void(std::filesystem::create_directory(file + ".new")) : void(std::filesystem::remove(file + ".new"));
    };
    full(true);
    EXPECT_FALSE(saveFile(kept, bytes(1)) || saveFile(fresh, bytes(1)));
    saveFileSoon(kept, bytes(2));
    EXPECT_EQ(readFile(kept), bytes(2));
    EXPECT_TRUE(fileExists(fresh));
    saveAgain();
    finishSaving(kept);
    EXPECT_EQ(std::pair(onDisk(kept), onDisk(fresh)), std::pair(3ul, 0ul));
    removeFile(fresh);
    EXPECT_FALSE(fileExists(fresh));

    full(false);
    saveAgain();
    finishSaving(kept);
    EXPECT_EQ(std::pair(onDisk(kept), onDisk(fresh)), std::pair(2000ul, 0ul)) << "what was removed doesn't come back";
    full(true);
    EXPECT_FALSE(saveFile(kept, Bytes(10)));
    full(false);
    finishSaving();
    EXPECT_EQ(onDisk(kept), 10) << "there is a last try";
}

TEST(SavedFiles, LandWhenTheMachineHasNoThreadLeft)
{
    const Folder folder(std::vector<std::pair<std::string, std::string>>{{"kept", "old"}});
    const std::string file = (folder.path / "kept").string();
    pthread_attr_t usual, huge;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&huge);
    pthread_attr_setstacksize(&huge, std::size_t(1) << 47); // more than there is
    pthread_setattr_default_np(&huge);
    saveFileSoon(file, Bytes(5));
    pthread_setattr_default_np(&usual);
    EXPECT_EQ(readFile(file), Bytes(5));
}

TEST(Logs, HoldEverythingAndSayOnceWhatRepeats)
{
    const std::string file = std::filesystem::temp_directory_path() / ("log" + std::to_string(::getpid()));
    openLogFile(file);
    setLogLevel(LogLevel::error); // for the terminal alone
    LogCapture lines;
    logInfo("{} men", 3);
    for (int i = 0; i < 3; ++i) logOnce(LogLevel::error, "\x1b[2Ja picture is missing");
    openLogFile("");
    setLogLevel(LogLevel::info);
    const auto written = readFile(file).value();
    EXPECT_EQ(std::string(written.begin(), written.end()), "3 men\nerror: ?[2Ja picture is missing\n") << "a terminal obeys nobody";
    EXPECT_EQ(lines.lines.size(), 2u);
    std::filesystem::remove(file);
    openLogFile("/none/log");
    EXPECT_TRUE(lines.has("/none/log"));
}
