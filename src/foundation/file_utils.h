#pragma once
// The files that the game writes, and packaged ones that are read as raw bytes. Paths are complete.
#include "engine/scene/bytes.h"

#include <optional>
#include <string>

// Collects a whole file and puts it in place of the old one when it is closed. When that fails, close() is false, the old one stays, and
// the player is told.
class BinaryFile : public engine::ByteWriter {
public:
    explicit BinaryFile(std::string path) : path_(std::move(path)) {}
    bool close();

private:
    std::string path_;
};

struct FileUtils {
    [[nodiscard]] static bool fileExists(const std::string& path);
    static void DeleteFile(const std::string& path); // one that is missing, or stays, is no error
    [[nodiscard]] static BinaryFile CreateFileWithBinary(const std::string& path) { return BinaryFile(path); }
    [[nodiscard]] static std::optional<engine::Bytes> getFileStream(const std::string& path); // none when it is missing
    // Of the package as well, by its path there with the extension: "Level_0_1_1.assets".
    [[nodiscard]] static std::optional<engine::Bytes> getFileBinaryData(const std::string& path);
    [[nodiscard]] static std::optional<std::string> GetTxtFileContent(const std::string& path);
    static void WriteFileByStr(const std::string& file_path, const std::string& file_name, const std::string& str_data); // and a line break
    static void WriteDataToWriter(engine::ByteWriter& bw, const engine::ByteWriter& ms) { bw.block(ms); }
};
