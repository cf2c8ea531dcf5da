/*
 * Save sends the editor's changes and holds them in a shared Request until the answer comes. On
 * success the answer passes them to OnSaved, and it may start the save that was asked for
 * meanwhile. EndVisit keeps what is unsaved, for LayOnKept to lay on later.
 */
#include "game/home/HomeSaving.h"

#include <utility>

#include "api/client/home.pb.h"
#include "api/client/message_id.pb.h"
#include "online/GameBaseModule.h"

namespace halcyon {

void HomeSaving::Save(int planId) {
    if (const auto underWay = m_Request.lock()) {
        underWay->isFollowed = true;
        return;
    }
    api::home::HomeSceneEditRequest message;
    message.set_plansequence(planId);
    const auto request = std::make_shared<Request>(m_Editor.WriteRequest(message));
    m_Request = request;
    const FacadeNet::WhenCompleted answer(&m_Home, [this, request, planId](int errorId, const Value&) {
        if (m_Request.lock() != request) return;  // it says nothing of a later visit
        // Has to come before the Save below, which would otherwise find this request still under
        // way and merely mark it.
        m_Request.reset();
        if (errorId == 0) m_Editor.OnSaved(request->changes);
        if (request->isFollowed && m_Editor.HasEditCommand()) Save(planId);
    });
    FacadeNet::SendMsgWithCallback(api::client::HOME_SCENE_EDIT_REQUEST, message, answer);
}

void HomeSaving::ForgetNext() {
    if (const auto underWay = m_Request.lock()) underWay->isFollowed = false;
}

void HomeSaving::EndVisit(const Place& place) {
    m_Request.reset();
    HomeChanges unsaved = m_Editor.GetChangesWithHand();
    if (unsaved.IsEmpty()) return;  // a line may break again before anybody has asked
    m_Kept = std::move(unsaved);
    m_KeptOf = place;
}

int HomeSaving::LayOnKept(const Place& place) {
    // The exchange empties m_Kept, so the same changes are not laid on twice.
    return HasKept(place) ? m_Editor.LayOn(std::exchange(m_Kept, {})) : 0;
}

}  // namespace halcyon
