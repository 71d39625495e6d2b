/*
 * Handlers shaped like those for care, so one endpoint table holds both.
 */
#pragma once

namespace server {

class Call;

void feedItem(Call& call);
void feedPet(Call& call);
void getPet(Call& call);
void useMagicToEat(Call& call);

}
