#pragma once
#include "common/records/types/Deco.h"
#include "engine/Node.h"

namespace game {

// Marks on the ground around a wolf statue: fields that stand there are safe from thieves.
class WolfGridArea : public engine::Node {
public:
    static constexpr const char* ID = "wolfGridList";

    WolfGridArea(common::DecoType statue, bool rotated);
    void setRotated(bool rotated);

private:
    const common::DecoType statue_;
};

}
