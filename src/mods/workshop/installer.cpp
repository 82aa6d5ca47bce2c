/*
 * Follows one workshop item through download and installation by asking the store in each step,
 * and draws a box about it in the menu. on_step() runs the work of the current stage, and the
 * stages only move forward: the download ends in end_download(), follow_installation() waits for
 * the folder, and finish() writes the result into the item's existing entry. `error_string` is
 * separate from the stage, so an error can show while the work goes on and be cleared when the
 * store catches up.
 */
#include "mods/workshop/installer.h"

#include "core/clock.h"
#include "core/text.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/text/text_layout.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "game_ui/input_mapping.h"
#include "mods/manager/mod_meta.h"
#include "mods/mod_data.h"
#include "mods/workshop/installed_mods.h"
#include "ui/layers.h"
#include "ui/text_fitting.h"
#include "world/location.h"

#include <cmath>
#include <numbers>

namespace {

constinit kind_ref installer_kind{"ugc_steamworks_installer"};
constexpr int waiting_for_download_frames_max = 1600, waiting_for_install_frames_max = 1600;
constexpr int reading_frames = 600;
constexpr const char* no_download = "Steam failed to download? (maybe an empty mod?)";

constexpr point box_corner{20, 35}, box_size{550, 100};
// Measured from top to top: the second box starts at 35 + 117.5 = 152.5, which leaves 17.5 below
// the first.
constexpr double box_distance = 117.5;
constexpr double icon_column = 64, margin = 8, line_height = 24, bar_height = 4;
constexpr double over_the_menu = -16000;
constexpr double opacity = 0.9;  // nearly opaque, because lines of the menu lie below
constexpr colour yellow = rgb(255, 255, 0), dark_grey = rgb(64, 64, 64);

void fill(const rectangle& area, colour tint, double alpha = 1)
{
    const draw_scope scope;
    drawing().colour = tint;
    drawing().alpha = alpha;
    draw_rectangle(area.left, area.top, area.right - 1, area.bottom - 1);
}

// Four squares a quarter turn apart circle the centre. At 8 milliseconds a degree, a full turn
// takes 2.88 seconds. The sine is subtracted because y grows downwards.
void draw_spinner(point centre)
{
    constexpr double radius = 14, half_side = 4, milliseconds_a_degree = 8;
    for (int quarter = 0; quarter < 4; ++quarter) {
        const double turn = (milliseconds() / milliseconds_a_degree + quarter * 90) * std::numbers::pi / 180;
        const point at{centre.x + radius * std::cos(turn), centre.y - radius * std::sin(turn)};
        fill(square_around(at, half_side), white);
    }
}

std::string progress_text(const workshop_download& state)
{
    const std::string text = replace_all(language_get_string("mods.install.progress"), "[DONE]", concat(state.bytes_downloaded));
    return replace_all(text, "[TOTAL]", concat(state.bytes_total));
}

// Draws the lines of the box: a heading, and below it an error or the progress. A line that is too long gets smaller letters.
void draw_lines(const ugc_steamworks_installer& installer, const rectangle& area)
{
    using stage = ugc_steamworks_installer::stage;
    const draw_scope scope;
    const ui_font font = ui_font_of("font_munro_24");
    const auto write = [&](double x, int line, const std::string& text, colour tint) {
        // Shrinks a line to the room between `x` and the right edge, but never enlarges it. With
        // 478 left, a text 956 wide is drawn at half size.
        const double scale = std::min(1.0, (area.right - x) / text_width(text, {.font = font.font}));
        draw_text(
            {x, area.top + line * line_height}, text, {.font = font.font, .x_scale = scale, .y_scale = scale, .tint = tint});
    };

    const std::string heading = language_get_string("mods.install.found") + " ";
    write(area.left, 0, heading, yellow);
    const double name_left = area.left + text_width(heading, {.font = font.font});
    // The name follows the heading on the same line, so it is clipped to what the heading leaves.
    // It stays empty until the mod's meta file has been read.
    write(name_left, 0, string_clip(area.right - name_left, 1.25 * line_height, installer.mod_name, font), white);

    std::vector<std::string> lines;
    // An error comes before the stage, so a box that finished with one shows the error and not
    // "done".
    if (installer.error())
        lines = {language_get_string("mods.install.unexpected"), language_get_string(installer.error_string)};
    else if (installer.mod_status == stage::downloading)
        lines = {installer.download_string};
    else if (installer.mod_status == stage::finished)
        lines = {language_get_string("mods.install.done")};
    int line = 1;
    for (const std::string& text : lines)
        write(area.left, line++, text, white);
}

}

void ugc_install_workshop_id(workshop_item item)
{
    // There may be an installer for this item already: when the list of installed items can't be written, each
    // check finds it new.
    for (const instance& other : each(installer_kind))
        if (static_cast<const ugc_steamworks_installer&>(other).workshop_id == item && other.persistent)
            return;
    trace("to install", std::to_string(item));
    // The id is set only after creation, so on_create() can't use it.
    create_as<ugc_steamworks_installer>(installer_kind, {}).workshop_id = item;
}

void ugc_steamworks_installer::on_create()
{
    // Lets the work go on when the room changes. finish() takes this back, and
    // ugc_install_workshop_id() reads it as "still at work".
    persistent = true;
    depth = over_the_menu;
}

// Keeps a click on the box from the elements below it.
void ugc_steamworks_installer::on_begin_step()
{
    if (button_pressed(buttons::left) && is_pointed_at())
        ui_swallow_held_input();
}

void ugc_steamworks_installer::on_step()
{
    switch (mod_status) {
    case stage::connecting:
    case stage::downloading: follow_download(); break;
    case stage::installing: follow_installation(); break;
    case stage::finishing: finish(); break;
    case stage::finished: break;
    }
    // A box with an error can be closed in an earlier stage too. Then finish() doesn't run, and
    // the item's entry stays as it was.
    if ((mod_status == stage::finished || error()) && button_released(buttons::left) && is_pointed_at()) {
        consume_release(buttons::left);
        destroy(*this);
    } else if (mod_status == stage::finished && is_in_menu() && uiPointerIsDirectional() && ++frames_read_ > reading_frames) {
        destroy(*this);  // a gamepad can't click on the box to close it
    }
}

// Picks the next step from the store's answer. Both ways of waiting, for an answer and for the
// download to start, add to the same counter of 1600 frames. With no answer the wait ends in the
// next stage, while a download that hasn't started only gets an error message and is still
// followed.
void ugc_steamworks_installer::follow_download()
{
    const std::optional<workshop_download> state = platform_workshop().download_state(workshop_id);
    if (!state) {
        if (++waiting_for_download_frames_ > waiting_for_download_frames_max) {
            error_string = no_download;
            end_download("Empty mod");
        }
    } else if (!state->needs_update && state->bytes_total <= 0) {
        end_download("Empty mod");
    } else if (state->bytes_downloaded >= state->bytes_total - 1) {
        end_download("Downloaded");
    } else if (state->is_downloading) {
        mod_status = stage::downloading;
        download_string = progress_text(*state);
        // Can't divide by zero: with 0 or more bytes downloaded, a total of 1 or less has already
        // gone to the branch above.
        download_decimal = state->bytes_downloaded / state->bytes_total;
        error_string.clear();  // the download was only waiting in the store's queue
    } else {
        download_string = "Connecting...";
        if (++waiting_for_download_frames_ > waiting_for_download_frames_max)
            error_string = no_download;
    }
}

// Called for an empty mod as well as for a complete download, since follow_installation() decides
// whether there is a folder. The bar is full from here on.
void ugc_steamworks_installer::end_download(const char* outcome)
{
    mod_status = stage::installing;
    download_string = outcome;
    download_decimal = 1;
}

void ugc_steamworks_installer::follow_installation()
{
    const std::optional<workshop_installation> installed = platform_workshop().installation(workshop_id);
    if (!installed) {
        if (++waiting_for_install_frames_ > waiting_for_install_frames_max) {
            error_string = "Steam failed to install? (maybe an empty mod?)";
            mod_status = stage::finishing;
        }
        return;
    }
    trace("Workshop item in \"", installed->folder, "\": size_on_disk ", installed->size_on_disk, ", legacy_item ",
        installed->legacy_item);
    path = installed->folder;
    // Set before the meta file is read, so a folder without one goes on to finish() too, with an
    // error.
    mod_status = stage::finishing;
    if (const std::optional<ini_file> meta = mod_meta_read(path)) {
        mod_name = meta->get(meta_section, "name", "default name");
        error_string.clear();  // the mod is installed, so a message about a slow download is wrong now
    } else {
        trace("Error: File missing from mod.");
        error_string = "Important file missing from mod.";
    }
}

// Runs once, since it leaves its own stage first. Without a readable list there is no entry to
// change, but the rest is still done.
void ugc_steamworks_installer::finish()
{
    mod_status = stage::finished;
    if (const ref<array> entries = installed_mods_read()) {
        for (const value& entry : *entries) {
            // Compares parsed ids, so an id stored as text matches one stored as a number. Entries
            // that aren't records can't take fields and are passed over.
            if (workshop_item_of(entry["workshop_id"]) != workshop_id || !entry.is_record())
                continue;
            // After an error this stays 0, so the checker tries the item again in the next run of
            // the game.
            entry.as_record()->set("installed", error() ? 0 : 1);
            entry.as_record()->set("folder", path);
        }
        installed_mods_write(entries);
    }
    mod_meta_write_id(path, "workshop_id", std::to_string(workshop_id));
    mods_known().Mods_Is_Dirty = true;
    // The box may now vanish with the room, and it no longer keeps a new installer for this item
    // from starting.
    persistent = false;
}

// Boxes are stacked by the number of the instance: 0 starts at 35, 1 at 152.5 and 2 at 270.
rectangle ugc_steamworks_installer::box() const
{
    const double top = box_corner.y + instance_get_unique_number(*this).value_or(0) * box_distance;
    return {box_corner.x, top, box_corner.x + box_size.x, top + box_size.y};
}

bool ugc_steamworks_installer::is_pointed_at() const { return is_in_menu() && box().contains(mouse_gui(1920, 1080)); }

void ugc_steamworks_installer::on_gui_draw() const
{
    if (!is_in_menu())
        return;
    const rectangle area = box();
    const bool finished = mod_status == stage::finished;
    fill(area, is_pointed_at() ? dark_grey : black, opacity);
    draw_lines(*this, {area.left + icon_column, area.top + margin, area.right - margin, area.bottom});

    const double bar_left = area.left + margin, bar_bottom = area.bottom - margin;
    // The full bar is 550 - 2 * 8 = 534 wide, so half a download gives 267.
    const double bar_width = (box_size.x - 2 * margin) * download_decimal;
    if (bar_width >= 1)
        fill({bar_left, bar_bottom - bar_height, bar_left + bar_width, bar_bottom}, finished ? white : yellow);

    const point icon{area.left + icon_column / 2, area.centre().y - bar_height};
    // The spinner turns until the last stage, even beside an error. After that there is a tick for
    // success and no icon for a failure.
    if (!finished)
        draw_spinner(icon);
    else if (!error())
        draw_sprite_stretched("s_menu_ugc_tick", 0, icon.x - 16, icon.y - 16, 32, 32);
}
