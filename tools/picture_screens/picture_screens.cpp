// picture_screens FOLDER [WORD]
#include "menu_stage.h"
#include <iostream>
int main(int count, char** words)
{
    if (count < 2)
        return 2;
    menu_stage stage(1920, 1080);
    stage.open();
    stage.point_at("new game");
    stage.frames(20);
    stage.save_picture(std::string(words[1]) + "/main.png");
    for (const std::string& line : stage.complaints)
        std::cout << line << "\n";
}
