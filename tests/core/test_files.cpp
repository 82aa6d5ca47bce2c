/*
 * Checks the low-level data layer with doctest: path resolution, file operations on a real
 * temporary folder, a binary writer and reader, CSV and INI parsing, and MD5. The cases share no
 * state. Inside the file and byte cases each step builds on what the steps before it left behind,
 * so their order matters.
 */
#include "core/bytes.h"
#include "core/data_formats.h"
#include "core/files.h"

#include <doctest/doctest.h>

#include <cstdlib>

TEST_CASE("paths from data stay inside their base")
{
    // A null resolved means that the path must be refused. Depth decides, not the mere presence of
    // dots: ./a/../b goes one down and one up and stays inside, while a/../../b would end one
    // level above base. Backslashes count as separators, and ..a is an ordinary name.
    struct {
        const char* path;
        const char* resolved;
    } cases[] = {
        {"a/b.json", "base/a/b.json"},
        {"a\\b", "base/a/b"},
        {"./a/../b", "base/b"},
        {"", "base/"},
        {"..a", "base/..a"},
        {"../a", nullptr},
        {"a/../../b", nullptr},
        {"..", nullptr},
        {"/etc/passwd", nullptr},
        {"..\\a", nullptr},
        {"c:\\a", nullptr},
    };
    for (const auto& c : cases) {
        CAPTURE(c.path);
        const auto resolved = resolve_inside("base", c.path);
        CHECK(resolved.has_value() == (c.resolved != nullptr));
        // CHECK goes on after a mismatch, so both sides must be present before either is
        // dereferenced or compared.
        if (resolved && c.resolved)
            CHECK(*resolved == c.resolved);
    }
}

TEST_CASE("files are replaced whole, listed and deleted")
{
    // mkdtemp writes the folder's name over the X's, so this must be a writable array and not a
    // pointer to a literal.
    char pattern[] = "/tmp/morvast_files_XXXXXX";
    const std::string folder = mkdtemp(pattern);
    const std::string file = folder + "/deep/er/file.txt";

    CHECK_FALSE(write_file(file, "no folder yet"));
    CHECK(create_folder(folder + "/deep/er"));
    CHECK(create_folder(folder + "/deep/er"));
    // The explicit length keeps the zero byte; without it the string would end after "a".
    CHECK(write_file(file, std::string("a\0b", 3)));
    CHECK(append_file(file, "c"));
    CHECK(read_file(file) == std::string("a\0bc", 4));
    CHECK(copy_file(file, folder + "/copy"));
    // Renaming replaces the existing target and takes the copy away, which is why the folder lists
    // no files further down.
    CHECK(rename_file(folder + "/copy", file));
    CHECK_FALSE(read_file(folder));
    CHECK(append_file(folder + "/.hidden", ""));
    CHECK(list_folder(folder).folders == std::vector<std::string>{"deep"});
    CHECK(list_folder(folder).files.empty());
    CHECK(list_folder(folder + "/deep/er").files == std::vector<std::string>{"file.txt"});
    CHECK(delete_folder(folder));
    CHECK_FALSE(delete_folder(folder));
}

TEST_CASE("bytes read back, and reading past the end fails cleanly")
{
    byte_writer out;
    out.u32(0);
    out.u16(0x1234);
    out.text("Zone");
    out.f64(-0.5);
    out.seek(0);
    out.u32(7);

    byte_reader in(out.bytes());
    CHECK(in.u32() == 7);
    CHECK(in.u16() == 0x1234);
    CHECK(in.text() == "Zone");
    CHECK(in.f64() == -0.5);
    CHECK(in.ok());
    CHECK(in.u8() == 0);
    CHECK_FALSE(in.ok());
    // Failure sticks: going back to the start doesn't revive the reader, so it gives 0 although a
    // 7 is stored there.
    in.seek(0);
    CHECK(in.u32() == 0);
}

TEST_CASE("CSV with quotes, commas and line breaks")
{
    const auto rows = parse_csv("Number,Text\r\n00001,\"a \"\"b\"\", c\nd\"\n\n,\n\"\"");
    CHECK(rows == std::vector<std::vector<std::string>>{{"Number", "Text"}, {"00001", "a \"b\", c\nd"}, {""}, {"", ""}, {""}});
}

TEST_CASE("INI files match names without case and keep what they don't know")
{
    ini_file ini("; mine\n[Meta Data]\nName = \"A mod\"\nempty=\nodd line\n\n[other]\nx=1\n");
    CHECK(ini.get("meta data", "NAME") == "A mod");
    CHECK(ini.find("meta data", "empty") == "");
    CHECK_FALSE(ini.find("meta data", "x"));
    CHECK(ini.number("other", "x") == 1);
    CHECK(ini_file("\xef\xbb\xbf[first]\nx=1").get("first", "x") == "1");  // as Windows' editor saves it
    // The line break in the value becomes a space; otherwise "[evil]" would stand on a line of its
    // own and open a section.
    ini.set("Meta Data", "version", "2\n[evil]");
    ini.set("new", "a", "b");
    CHECK(ini.text()
        == "; mine\n[Meta Data]\nName = \"A mod\"\nempty=\nodd line\nversion=\"2 [evil]\"\n\n[other]\nx=1\n[new]\na=\"b\"\n");
}

TEST_CASE("MD5 of known texts")
{
    CHECK(md5("") == "d41d8cd98f00b204e9800998ecf8427e");
    CHECK(md5("The quick brown fox jumps over the lazy dog") == "9e107d9d372bb6826bd81d3542a419d6");
    // 64 bytes fill one MD5 block exactly, so the padding has to go into a second one.
    CHECK(md5(std::string(64, 'a')) == "014842d480b571495a4a0363793f7367");
}
