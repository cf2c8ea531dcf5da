/*
 * Defines three counted pairs that differ only in the types of key and value, with plain fields
 * that may be changed after making.
 */
#pragma once

#include "engine/object/Value.h"

// Pairs out of configuration cells.
namespace halcyon {

class XKeyValueVO final : public Counted {
    HALCYON_CLASS(XKeyValueVO, Counted)
public:
    // The defaults let it be made from nothing or a key alone; explicit keeps a bare int from
    // turning into a pair.
    explicit XKeyValueVO(int key = 0, int value = 0) : key(key), value(value) {}
    int key, value;
};

class XStrKeyValueVO final : public Counted {
    HALCYON_CLASS(XStrKeyValueVO, Counted)
public:
    explicit XStrKeyValueVO(std::string key = {}, std::string value = {})
        : key(std::move(key)), value(std::move(value)) {}
    std::string key, value;
};

class XKeyIntValueFloatVO final : public Counted {
    HALCYON_CLASS(XKeyIntValueFloatVO, Counted)
public:
    explicit XKeyIntValueFloatVO(int key = 0, float value = 0) : key(key), value(value) {}
    int key;
    float value;
};

}  // namespace halcyon
