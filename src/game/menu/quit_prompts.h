#pragma once
// What stands between the quit button and the end: once a word about the sequel, later perhaps a question.

#include "core/value.h"

#include <string_view>

void mv2_exit_request();                        // the quit button
void mv2_exit_action(std::string_view answer);  // "trailer", "wishlist", "never" or "later"
ref<record> mv2_exit_assets();                  // sprites and positions of the prompt, in the player's language

bool review_prompt_should_show();
void review_prompt_fire();
void exit_survey_action(std::string_view answer);  // "open", or anything else

// The last raid ended well; it begins as no.
bool& last_run_succeeded();
