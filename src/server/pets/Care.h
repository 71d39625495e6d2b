/*
 * Handlers for the care commands; a command that can't be done throws a Refusal.
 */
#pragma once

namespace server {

class Call;

void touchPet(Call& call);
void bathPet(Call& call);
void jjujjuPet(Call& call);
void healPet(Call& call);
void harvestWool(Call& call);

}
