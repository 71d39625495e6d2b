#pragma once
#include <string>

namespace game {

class Layout;

// The person who presents an offer in the shop's popup: an animation or a picture of the folder "npc". She
// slides in at the lower left of the screen.
void showClerk(Layout& popup, const std::string& file);
// Shows the seller of a material, who doesn't slide in.
void showMaterialClerk(Layout& popup, const std::string& file);

}
