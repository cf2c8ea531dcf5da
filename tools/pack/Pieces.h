#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Json.h"

namespace halcyon {

class Problems;

/// The short forms of hand-written templates and scenes (sample/README.md shows them), and the shared pieces
/// that they name. The client knows none of this: it gets the long form of engine/scene/TreeReader.h.
class Pieces {
public:
    static constexpr const char* kFolder = "pieces";

    Pieces() = default;
    /// A piece's name is its file's path below that folder of a source, without the extension.
    Pieces(const std::vector<std::string>& sources, Problems& problems);

    /// The long form of a tree of objects.
    Json Expand(const Json& root) const;

    /// What Expand throws for a piece that is a problem by itself.
    struct IsBroken {};

private:
    using Trail = std::vector<std::string>;  ///< the pieces being made, the outermost first

    Json Make(const Json& written, const Trail& trail) const;
    Json MakePiece(const std::string& name, Trail trail) const;
    void Override(Json& object, const Json& written, const Trail& trail) const;
    void OverrideBelow(Json& object, const std::string& path, const Json& written, const Trail& trail) const;

    std::map<std::string, Json> m_Pieces;  // null for one that cannot be read
};

}  // namespace halcyon
