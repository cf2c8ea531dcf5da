#pragma once

#include "engine/object/Value.h"

// Members that scripts may use though they do nothing, or always answer the same.
namespace halcyon {

template <class... A>
void NoEffect(A...) {}

template <auto Answer>
auto Always() {
    return Answer;
}

}  // namespace halcyon
