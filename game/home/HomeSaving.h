#pragma once

#include <memory>

#include "game/home/HomeEditor.h"

namespace halcyon {

class GameBaseModule;

/// Takes what the player has changed to the server, one request at a time: what the server is told of twice,
/// it would build twice. What a visit leaves unsaved is kept, and can be laid on at the next one to that
/// home.
class HomeSaving {
public:
    HomeSaving(GameBaseModule& home, HomeEditor& editor) : m_Home(home), m_Editor(editor) {}

    void Save(int planId);  ///< at once, or after the answer to the save that is under way
    void ForgetNext();      ///< the one that was to follow
    bool IsUnderWay() const { return !m_Request.expired(); }

    /// What tells homes apart, and how their cells are counted.
    struct Place {
        bool operator==(const Place&) const = default;

        EntityId owner = 0;
        int sceneId = 0, width = 0;
    };
    void EndVisit(const Place& place);
    bool HasKept(const Place& place) const { return !m_Kept.IsEmpty() && m_KeptOf == place; }
    /// What the server has meanwhile is passed over. Answers how much of the rest has no room any more.
    int LayOnKept(const Place& place);

private:
    struct Request {
        HomeChanges changes;
        bool isFollowed = false;  ///< by another one, for which the player has asked meanwhile
    };

    GameBaseModule& m_Home;
    HomeEditor& m_Editor;
    std::weak_ptr<Request> m_Request;  // its answer owns it, and goes with the line
    HomeChanges m_Kept;
    Place m_KeptOf;
};

}  // namespace halcyon
