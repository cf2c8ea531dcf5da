#pragma once

#include <string>
#include <vector>

#include "engine/asset/PackJson.h"
#include "engine/core/Json.h"
#include "engine/navigation/NavMap.h"

namespace halcyon::test {

using Rows = std::vector<std::string>;  ///< as in a ".graph" file: the greatest z first

inline Json ListOf(std::initializer_list<Json> items) {
    Json list;
    for (const Json& item : items)
        list.Add(item);
    return list;
}

/// Cells of size 1 from the origin on.
inline std::string PackGrid(const Rows& rows) {
    Json grid;
    grid["origin"] = ListOf({0, 0});
    grid["cellSize"] = 1;
    for (const std::string& row : rows)
        grid["rows"].Add(row);
    return PackJson(ListOf({grid}));
}

/// The same ground as two triangles for each cell, one of them clockwise.
inline std::string PackMesh(const Rows& rows) {
    const int width = int(rows[0].size()), depth = int(rows.size());
    Json mesh;
    for (int z = 0; z <= depth; ++z)
        for (int x = 0; x <= width; ++x)
            mesh["vertices"].Add(ListOf({x, z}));
    for (int z = 0; z < depth; ++z)
        for (int x = 0; x < width; ++x) {
            const char letter = rows[depth - 1 - z][x];
            const int least = z * (width + 1) + x, most = least + width + 2;
            for (const int third : {least + 1, most - 1}) {
                Json node;
                node["corners"] = ListOf({least, third, most});
                node["walkable"] = letter != '#';
                node["tag"] = letter == '1' ? 1 : 0;
                mesh["nodes"].Add(node);
            }
        }
    return PackJson(ListOf({mesh}));
}

}  // namespace halcyon::test
