/*
 * Declares the request handlers for decorations and farm extension, which Farms.cpp binds to
 * endpoints.
 */
#pragma once

namespace server {

class Call;

void getDeco(Call& call);
void buyDeco(Call& call);
void moveDeco(Call& call);
void sellDeco(Call& call);
void skipDecoBuild(Call& call);
void touchDeco(Call& call);
void extendFarm(Call& call);

}
