// The framework's own boxes. The game may register others under the same names.

#include "ui/environment.h"
#include "ui/widgets/grid_inventory.h"
#include "ui/widgets/mastery_pip.h"
#include "ui/widgets/scrollbar.h"
#include "ui/widgets/text.h"
#include "ui/widgets/video.h"
#include "ui/work.h"

// Ties each built-in element class to the name under which it is registered as a box type.
// start_up_ui() calls this last, once the new state, its script names and the basic functions are
// there. The quoted names are separate from the C++ class names, so a class can be renamed freely,
// but a changed text no longer matches whatever asks for the old one. A new widget needs its
// header above and a line here.
void ui_add_widgets()
{
    uiAddBoxType<uiClassRoot>("UiRoot", false);
    uiAddBoxType<uiClassBox>("UiBox", false);
    uiAddBoxType<uiClassRectangle>("UiRectangle", false);
    uiAddBoxType<uiClassSprite>("UiSprite", false);
    uiAddBoxType<uiClassText>("UiText", false);
    uiAddBoxType<uiClassTextBoxed>("UiTextBoxed", false);
    uiAddBoxType<uiClassVideo>("UiVideo", false);

    uiAddBoxType<uiClassButton>("UiButton", false);
    uiAddBoxType<uiClassTextButton>("UiTextButton", false);
    uiAddBoxType<uiClassSpriteButton>("UiSpriteButton", false);
    uiAddBoxType<uiClassDnD>("UiDnD", false);
    uiAddBoxType<uiClassDnDTarget>("UiDnDTarget", false);

    uiAddBoxType<uiClassHorizontalSlider>("UiHorizontalSlider", false);
    uiAddBoxType<uiClassVerticalSlider>("UiVerticalSlider", false);
    // Unlike the sliders and scrollbars, the progress bar is registered in the horizontal form
    // only.
    uiAddBoxType<uiClassHorizontalProgressBar>("UiHorizontalProgressBar", false);
    uiAddBoxType<uiClassMasteryPipButton>("UiMasteryPipButton", false);
    uiAddBoxType<uiClassMasteryPipSprite>("UiMasteryPipSprite", false);

    uiAddBoxType<uiClassScrollBox>("UiScrollBox", false);
    uiAddBoxType<uiClassScrollBoxSettings>("UiScrollBoxSettings", false);
    uiAddBoxType<uiClassScrollBoxQuests>("UiScrollBoxQuests", false);
    uiAddBoxType<uiClassScrollBoxCredits>("UiScrollBoxCredits", false);
    uiAddBoxType<uiClassScrollBoxMap>("UiScrollBoxMap", false);
    uiAddBoxType<uiClassHorizontalScrollbar>("UiHorizontalScrollbar", false);
    uiAddBoxType<uiClassVerticalScrollbar>("UiVerticalScrollbar", false);
}
