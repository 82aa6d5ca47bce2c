#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>

// A fresh folder: several runs of the tests may go on at the same time. Who asks for it removes it.
inline std::string new_test_folder()
{
    std::string name = (std::filesystem::temp_directory_path() / "morvast_test_XXXXXX").string();
    return mkdtemp(name.data());
}
