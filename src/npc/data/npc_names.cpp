/*
 * Fills the placeholders in an NPC's name with random names and numbers, and can later respell
 * such a name in another language. The pools hold Latin spellings, which double as the last part
 * of the keys in the language tables: "Ivan" is looked up as "person.Ivan". Respelling works
 * backwards from the shown word to that key, so npc_name_spellings() has to run while the old
 * language is still set, and npc_respell_name() after the new one is.
 */
#include "npc/data/npc_names.h"

#include "core/find.h"
#include "core/random.h"
#include "core/text.h"
#include "foundation/language.h"
#include "npc/data/npc_definitions.h"

namespace {

// clang-format off
constexpr std::string_view first_names[] = {
    "Aleksandr", "Aleksei", "Anatoli", "Andrei", "Anton", "Arkadi", "Artyom", "Bogdan", "Boris", "Daniil", "Denis", "Dmitri",
    "Eduard", "Fyodor", "Gavriil", "Gennadi", "Georgi", "Gleb", "Grigori", "Ignat", "Igor", "Ilya", "Ivan", "Kirill",
    "Konstantin", "Leonid", "Lev", "Makar", "Maksim", "Matvei", "Mikhail", "Nikita", "Nikolai", "Oleg", "Pavel", "Pyotr",
    "Rodion", "Roman", "Ruslan", "Semyon", "Sergei", "Stepan", "Timofei", "Vadim", "Valeri", "Vasili", "Viktor", "Yakov",
    "Yuri",
};
constexpr std::string_view surnames[] = {
    "Abramov", "Agapov", "Antonenko", "Babenko", "Baranov", "Belousov", "Bilyk", "Bondarenko", "Boyko", "Bykov", "Chernenko",
    "Chumak", "Danilov", "Demchenko", "Doroshenko", "Drozdov", "Dubrovin", "Fedorenko", "Filatov", "Fomin", "Gavrilov",
    "Golubev", "Goncharov", "Gromov", "Hrytsenko", "Ignatov", "Isayev", "Ivanenko", "Kalinin", "Karpenko", "Kharchenko",
    "Kiselyov", "Klimenko", "Kolesnik", "Komarov", "Korovin", "Kostenko", "Kovalchuk", "Kozlov", "Kravets", "Krylov", "Kulikov",
    "Kuzmenko", "Lebedev", "Levchenko", "Litvin", "Lysenko", "Makarenko", "Marchenko", "Medvedev", "Melnik", "Miroshnik",
    "Morozov", "Nazarenko", "Nesterov", "Nikitin", "Novikov", "Oleynik", "Orlov", "Ostapenko", "Panchenko", "Pavlyuk",
    "Petrenko", "Polishchuk", "Ponomarenko", "Prokhorov", "Rudenko", "Rybakov", "Savchenko", "Semenyuk", "Shevchuk",
    "Sidorenko", "Sokolov", "Solovyov", "Sorokin", "Tarasenko", "Tikhonov", "Tkachenko", "Trofimov", "Ushakov", "Vasilenko",
    "Vinogradov", "Volkov", "Voronin", "Yakovenko", "Yermakov", "Zaitsev", "Zhukov", "Zinchenko",
};
constexpr std::string_view english_first_names[] = {
    "Aaron", "Adam", "Alan", "Albert", "Andrew", "Anthony", "Arthur", "Benjamin", "Brandon", "Brian", "Bruce", "Carl",
    "Charles", "Colin", "Craig", "Daniel", "David", "Dennis", "Derek", "Douglas", "Edward", "Eric", "Ethan", "Frank", "Gary",
    "George", "Gordon", "Graham", "Harry", "Henry", "Howard", "Ian", "Jack", "James", "Jason", "Jeremy", "John", "Joseph",
    "Keith", "Kevin", "Lewis", "Luke", "Martin", "Matthew", "Michael", "Nathan", "Neil", "Oliver", "Patrick", "Paul", "Peter",
    "Richard", "Robert", "Samuel", "Simon", "Thomas", "William",
};
constexpr std::string_view english_surnames[] = {
    "Adams", "Allen", "Bailey", "Baker", "Barnes", "Bennett", "Brooks", "Brown", "Campbell", "Carter", "Clarke", "Collins",
    "Cooper", "Davies", "Edwards", "Evans", "Fisher", "Fletcher", "Foster", "Graves", "Hall", "Harris", "Hayes", "Hughes",
    "Jenkins", "Kelly", "Marshall", "Mason", "Miller", "Mitchell", "Morgan", "Palmer", "Parker", "Price", "Reed", "Roberts",
    "Shaw", "Stewart", "Taylor", "Turner", "Walker", "Ward", "Wright",
};
// clang-format on

std::string one_of(std::span<const std::string_view> pool) { return std::string(*game_random().pick(pool)); }

// Each name has a row in the language tables, for languages with other letters.
std::string row_of(std::string_view name) { return "person." + std::string(name); }
std::string spelled(std::string_view name) { return language_get_string(row_of(name)); }

// The generator is called with false for the first name and true for the surname. Each word is
// translated by itself, which is what lets npc_respell_name() find them again one by one.
std::string full_name(std::string (*generator)(bool surname))
{
    const std::string first_name = generator(false);  // drawn first, whatever the compiler's order of operands
    return spelled(first_name) + " " + spelled(generator(true));
}

}

std::string generation_name(bool surname) { return surname ? one_of(surnames) : one_of(first_names); }
std::string generation_name_eng(bool surname) { return surname ? one_of(english_surnames) : one_of(english_first_names); }

std::string generation_name_watcher()
{
    // The 1 stands in here twice, which gives it double the weight of 0 or 2. Together with the
    // leading 0, numbers run from 000000 to 029999, such as 014073.
    constexpr std::string_view second_digits = "0112", digits = "0123456789";
    constexpr std::size_t length = 6;
    // The braces matter: they make a string of these two characters. With parentheses the '0'
    // would be taken as a count, giving 48 copies of the second character.
    std::string number{'0', *game_random().pick(second_digits)};
    while (number.size() < length)
        number += *game_random().pick(digits);
    return number;
}

std::string npc_generate_name(npc_key id)
{
    std::string name = npc_get_name(id);
    if (name.find('{') == name.npos)
        return name;
    // Random names are drawn for all three placeholders, whether or not the name contains them, so
    // any name with a "{" uses up random numbers for each. A placeholder that occurs twice gets
    // the same replacement both times.
    name = replace_all(name, "{bandit}", full_name(generation_name));
    name = replace_all(name, "{english}", full_name(generation_name_eng));
    return replace_all(name, "{Watcher}", generation_name_watcher());
}

name_spellings npc_name_spellings()
{
    constexpr const char* before_a_number = "Watcher";
    name_spellings now{{language_get_string(before_a_number), before_a_number}};
    // emplace() keeps the entry that is there already. If two names are spelled alike in the
    // current language, the one from the earlier pool keeps the word, and respelling uses its row.
    for (const std::span<const std::string_view> pool :
        std::initializer_list<std::span<const std::string_view>>{first_names, surnames, english_first_names, english_surnames})
        for (const std::string_view name : pool)
            now.emplace(spelled(name), row_of(name));
    return now;
}

// A word has to match a spelling completely. In "Ivan Petrenko" both words are looked up and
// replaced, while a number such as "014073" is not in the map and stays. As the name is split at
// spaces, a spelling that itself contains a space is not found.
std::string npc_respell_name(std::string_view name, const name_spellings& before)
{
    std::vector<std::string> words = split(name, " ");
    for (std::string& word : words)
        if (const auto* known = find_in(before, word))
            word = language_get_string(*known);
    return join(words, " ");
}
