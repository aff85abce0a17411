#include "foundation/file_utils.h"

#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/parse.h"
#include "engine/scene/resources.h"
#include "engine/scene/saving.h"

#include <filesystem>

bool BinaryFile::close() { return engine::saveFile(path_, bytes()); }

bool FileUtils::fileExists(const std::string& path) { return engine::fileExists(path); }
void FileUtils::DeleteFile(const std::string& path) { engine::removeFile(path); }
std::optional<engine::Bytes> FileUtils::getFileStream(const std::string& path) { return engine::readFile(path); }

std::optional<engine::Bytes> FileUtils::getFileBinaryData(const std::string& path)
{
    const auto dot = std::min(path.size(), path.find_first_of(".@", path.rfind('/') + 1));
    const std::string extension = engine::lowerCase(path.substr(dot));
    const auto packaged = engine::Resources::file(path.substr(0, dot), {extension});
    return getFileStream(packaged.value_or(path));
}

std::optional<std::string> FileUtils::GetTxtFileContent(const std::string& path)
{
    const auto bytes = engine::readFile(path);
    if (!bytes) return {};
    return std::string(bytes->begin(), bytes->end());
}

void FileUtils::WriteFileByStr(const std::string& file_path, const std::string& file_name, const std::string& str_data)
{
    std::error_code ignored; // the file tells
    std::filesystem::create_directories(file_path, ignored);
    const std::string file = file_path + "//" + file_name;
    const bool fresh = !fileExists(file);
    if (engine::saveFile(file, str_data + "\n") && fresh) engine::logInfo("文件创建成功!");
}
