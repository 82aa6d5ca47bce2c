#pragma once
// The box in a corner that tells a new player the controls of the open screen.

void action_prompts_draw();         // over the screens
void action_prompts_begin_frame();  // clears the fields of `data` that an open quest dialogue sets again in each frame
