#include "inventory/stash_pages.h"

#include "foundation/save_database.h"

void for_each_stash_page(const std::function<void(const ref<array>& stacks, std::string_view section)>& visit)
{
    const ref<record> chest = db_get_data("chest");
    for (const record::member& section : chest->members())
        if (section.name.view().starts_with("chest_"))
            if (const ref<array> stacks(section.content["items"].as_array()); stacks)
                visit(stacks, section.name.view());
}

void stash_load() { NOT_BUILT("pictures of the stash pages"); }
void stash_save() { NOT_BUILT("pictures of the stash pages"); }
