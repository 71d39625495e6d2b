/*
 * Declares the request handlers for fields and their crops, which Farms.cpp binds to endpoints.
 */
#pragma once

namespace server {

class Call;

void getField(Call& call);
void buyField(Call& call);
void moveField(Call& call);
void sellField(Call& call);
void plantCrop(Call& call);
void harvestCrop(Call& call);
void clearCrop(Call& call);
void useMagicToCrop(Call& call);

}
