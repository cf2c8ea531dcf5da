#pragma once

// Fields that a class lists where it declares them, for whoever describes or fills it. This is what macros
// like COLUMN consist of:
//
//     struct Limits {
//         HALCYON_LISTS_FIELDS(Limits)
//         HALCYON_LISTED(least) int least = 1;
//         HALCYON_LISTED(most, "of a level") int most = 9;  // what follows the name is handed on
//     };
//     Limits::ListFields([](auto field, const char* name, auto... more) { ... });  // field: int Limits::*
namespace halcyon {

/// The place of a field in the list, from 1. Of functions that differ by it, the highest declared is called.
template <int place>
struct FieldPlace : FieldPlace<place - 1> {
    using Previous = FieldPlace<place - 1>;
    using Next = FieldPlace<place + 1>;
};
template <>
struct FieldPlace<0> {
    using Next = FieldPlace<1>;
};
using LastFieldPlace = FieldPlace<99>;

}  // namespace halcyon

#define HALCYON_LISTS_FIELDS(Class)                                                      \
    using Self = Class;                                                                  \
    template <class Visit>                                                               \
    static ::halcyon::FieldPlace<0> ListFields(const Visit&, ::halcyon::FieldPlace<0>) { \
        return {};                                                                       \
    }                                                                                    \
    template <class Visit>                                                               \
    static void ListFields(const Visit& visit) {                                         \
        ListFields(visit, ::halcyon::LastFieldPlace());                                  \
    }

/// Lists the fields above, then this one.
#define HALCYON_LISTED(name, ...)                                                   \
    using name##Place = decltype(ListFields(0, ::halcyon::LastFieldPlace()))::Next; \
    template <class Visit>                                                          \
    static name##Place ListFields(const Visit& visit, name##Place place) {          \
        ListFields(visit, typename name##Place::Previous());                        \
        visit(&Self::name, #name __VA_OPT__(, ) __VA_ARGS__);                       \
        return place;                                                               \
    }
