#pragma once
// The prompts that may appear when the player quits: once one for the sequel, later perhaps one for a survey.

#include "core/value.h"

#include <string_view>

void mv2_exit_request();                        // the quit button
void mv2_exit_action(std::string_view answer);  // "trailer", "wishlist", "never" or "later"
ref<record> mv2_exit_assets();                  // sprites and positions of the prompt, in the player's language

bool review_prompt_should_show();
void review_prompt_fire();
void exit_survey_action(std::string_view answer);  // "open" opens the survey; every answer ends the game
bool quit_prompt_is_open();                        // one of the two is on the screen

// True when the last raid ended with an extraction; false until then.
bool& last_run_succeeded();
