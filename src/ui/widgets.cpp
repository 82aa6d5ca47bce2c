// The framework's own boxes. The game may put others under the same names.

#include "ui/environment.h"
#include "ui/work.h"

void ui_add_widgets()
{
    uiAddBoxType<uiClassRoot>("UiRoot", false);
}
