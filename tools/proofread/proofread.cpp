// proofread LANGUAGE [--only CHAPTER] [--pictures FOLDER], run in content/
// Names every text of the screens that doesn't fit its place, and every wording that reaches no key. With a folder it takes
// pictures at 1280 x 720 instead.

#include "proofreader.h"

#include "core/files.h"

#include <iostream>

int main(int count, char** words)
{
    if (count < 2) {
        std::cerr << "proofread LANGUAGE [--only CHAPTER] [--pictures FOLDER]\n";
        return 2;
    }
    std::map<std::string, std::string> options;
    for (int i = 2; i + 1 < count; i += 2)
        options[words[i]] = words[i + 1];
    const std::string only = options["--only"], folder = options["--pictures"];
    if (!folder.empty())
        create_folder(folder);

    proofreader reader(words[1], folder);
    for (const auto& [name, read] : proofreader::chapters())
        if (only.empty() || only == name)
            (reader.*read)();
    for (const auto& [text, place] : reader.untranslated)
        std::cout << place << ": \"" << text << "\" is not translated\n";
    for (const auto& [misfit, place] : reader.misfits)
        std::cout << place << ": " << misfit << "\n";
    std::cout << reader.texts_seen.size() << " different texts measured, " << reader.misfits.size() << " don't fit\n";
    return !reader.misfits.empty() || !reader.untranslated.empty();
}
