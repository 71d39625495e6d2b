#pragma once
#include "game/model/EnvironmentData.h"

#include <algorithm>

namespace game {

using common::Id;

// Rows of the static data. They stay valid for the rest of the run.
template <class Type> using TypeList = std::vector<const Type*>;

// The base of the proxies that select and sort static data. They keep no lists, but select anew at each call:
// ask once for a screen, not once for each of its cells.
class TypeInfoProxy : public Module {
public:
    using Module::Module;

protected:
    const common::StaticData& data() const { return use<EnvironmentData>(); }

    // Types with the same key keep the order of the game data.
    template <class Type, class Key> static TypeList<Type> sortedBy(Key Type::* key, TypeList<Type> types) {
        std::stable_sort(types.begin(), types.end(),
                         [key](const Type* a, const Type* b) { return a->*key < b->*key; });
        return types;
    }
    template <class Type> static TypeList<Type> inShopOrder(TypeList<Type> types) {
        return sortedBy(&Type::shopOrder, std::move(types));
    }

    // Counts from 1; null outside the list.
    template <class Type> static const Type* nth(const TypeList<Type>& types, int n) {
        return n >= 1 && n <= countOf(types) ? types[static_cast<std::size_t>(n) - 1] : nullptr;
    }
    template <class Type> static int countOf(const TypeList<Type>& types) {
        return static_cast<int>(types.size());
    }
    template <class Type> static bool opensAt(int level, const Type& type) {
        return type.lockBy && type.lockBy->minLevel == level;
    }
};

// The place of a type in a list, from 1; empty when it is not there.
template <class Type> std::optional<int> positionOf(const Type* type, const TypeList<Type>& types) {
    const auto found = std::ranges::find(types, type);
    if (found == types.end()) return std::nullopt;
    return static_cast<int>(found - types.begin()) + 1;
}

}
