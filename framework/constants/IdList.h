#pragma once

#include <functional>

#include "engine/object/Type.h"

// Lists of numbers that scripts know by the same names. Each id is said once, with its number:
//
//     HALCYON_ID_CLASS(PlotEventDefine, Open_Function = 7001)       in a header
//     HALCYON_DESCRIBE_ID_CLASS(PlotEventDefine)                    in a .cpp
//
// A class with other members too has HALCYON_IDS(...) in its body and AddIds(type, kIds) in its description.
namespace halcyon {

/// Reads "A = 1, B = 2". The names stay valid for good.
void ForEachId(std::string_view ids, const std::function<void(const char* name, int id)>& visit);

template <class Builder>
void AddIds(Builder& type, std::string_view ids) {
    ForEachId(ids, [&](const char* name, int id) { type.Constant(name, id); });
}

}  // namespace halcyon

#define HALCYON_IDS(...)        \
    enum : int { __VA_ARGS__ }; \
    static constexpr std::string_view kIds = #__VA_ARGS__;

#define HALCYON_ID_CLASS(Class, ...) \
    struct Class {                   \
        HALCYON_PLAIN(Class)         \
        HALCYON_IDS(__VA_ARGS__)     \
    };

#define HALCYON_DESCRIBE_ID_CLASS(Class) \
    HALCYON_DESCRIBE(Class) {            \
        AddIds(type, kIds);              \
    }
