#pragma once
// A file that the game wrote in an earlier version: players still have such files.
#include "engine/scene/files.h"
#include "folders.h"

#include <gtest/gtest.h>

inline Bytes sampleFile(const std::string& path)
{
    auto bytes = readFile(SOURCE_FOLDER + ("/tests/" + path));
    EXPECT_TRUE(bytes) << path;
    return bytes.value_or(Bytes{});
}
