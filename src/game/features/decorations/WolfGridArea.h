#pragma once
#include "common/StaticRecords.h"
#include "engine/Node.h"

namespace game {

// Marks on the ground around a wolf statue: fields that stand there are safe from thieves.
engine::NodePtr newWolfGridArea(const common::DecoType& statue, bool rotated);

}
