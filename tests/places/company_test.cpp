// Whom the player can meet.

#include "core/files.h"
#include "core/text.h"
#include "npc/data/npc_definitions.h"
#include "plan_file.h"
#include "running_game.h"
#include "world/kind_register.h"

#include <doctest/doctest.h>

namespace {

text_set people_in_their_places()
{
    const std::string content = file_root_path(file_root::working);
    // Starts with those whom neither the plans nor the hub place, so the checks below let them
    // pass.
    text_set people{
        "unknown_sewer", "green_army_vicino_branda_elicottero",  // the story brings these two
        "santa_claus",                                           // out of season
    };
    for (const template_room& room : read_plan_folder(content + "plans"))
        for (const template_room::thing& thing : room.things)
            people.emplace(record_of(thing.kind));
    // In the hub's file a line such as "put kind ..." places something, and its second word is the
    // kind. A file that can't be read counts as empty and adds nobody.
    for (const std::string& line : split(read_file(content + "rooms/hub.txt").value_or(""), "\n"))
        if (line.starts_with("put "))
            people.emplace(record_of(kind_by_name(split(line, " ").at(1))));
    return people;
}

}

TEST_CASE_FIXTURE(running_game, "everybody who has something to say or to sell stands somewhere")
{
    enter_menu();
    const text_set people = people_in_their_places();
    // Those without a speaker share this name. Having it in the set from the start lets them pass
    // without standing anywhere.
    text_set heard{"no_speaker"};
    // Collects speakers, not people: where several records share one speaker, it is enough that
    // one of them is placed. Hence two loops, since the placed one may come later in the list.
    for (const npc_key id : npc_get_ids())
        if (people.contains(id.view()))
            heard.emplace(npc_get_speaker_id(id, true).view());
    for (const npc_key id : npc_get_ids()) {
        CAPTURE(id.view());
        CHECK(heard.contains(npc_get_speaker_id(id, true).view()));
        // A trader gets no such help from others and has to be placed under his own id.
        CHECK((npc_get_trader_id(id) == "no_trader" || people.contains(id.view())));
    }
}
