// Describes the components that templates are made of. Only content/templates/kit.lua uses these names.
#include "platform/types/describe.h"
#include "platform/ui/camera.h"
#include "platform/ui/canvas.h"
#include "platform/ui/drop_down.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"

namespace pond {

// Each type is described by a call of its own; nothing here finds them by itself. The list does
// not follow inheritance: Button comes before its base Control.
void DescribeUi() {
    Enumeration<Alignment> alignment("Game.Alignment");
    // The position of a name is its value in Alignment, row by row: 0 is "top left", 4 "center"
    // and 8 "bottom right". Names and enumeration must keep the same order, and the loop the same
    // count.
    constexpr const char* names[] = {"top left", "top",         "top right", "left",        "center",
                                     "right",    "bottom left", "bottom",    "bottom right"};
    for (int i = 0; i < 9; ++i) alignment.value(names[i], static_cast<Alignment>(i));

    Arrangement::Describe();
    Button::Describe();
    Camera::Describe();
    Canvas::Describe();
    Clip::Describe();
    Column::Describe();
    Control::Describe();
    DropDown::Describe();
    Graphic::Describe();
    Grid::Describe();
    Group::Describe();
    Image::Describe();
    LayoutItem::Describe();
    Line::Describe();
    Mask::Describe();
    SoftMask::Describe();
    Pointer::Describe();
    Row::Describe();
    ScrollView::Describe();
    Slider::Describe();
    Text::Describe();
    TextInput::Describe();
    Toggle::Describe();
}

}  // namespace pond
