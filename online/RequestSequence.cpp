/*
 * Keeps requests in the order of their numbers and checks each completion against the oldest one
 * only.
 */
#include "online/RequestSequence.h"

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

std::int64_t RequestSequence::addRequest(int messageId, WhenCompleted callback, Value param) {
    m_Waiting.push_back({messageId, ++m_Sequence, std::move(callback), std::move(param)});
    return m_Sequence;
}

void RequestSequence::completeQuest(int errorId, std::int64_t sequence) {
    if (m_Waiting.empty()) return XLogger::LogError("CompleteQuestError:" + Text::From(sequence));
    // Out of the queue before its callback runs, so the callback may add requests or reset.
    const SequenceVO oldest = std::move(m_Waiting.front());
    m_Waiting.pop_front();
    if (oldest.sequence == sequence) return oldest.callback(errorId, oldest.param);
    // With 1, 2 and 3 waiting, a completion for 2 takes out 1, does not match and drops 2 and 3 as
    // well; no callback runs.
    m_Waiting.clear();
    XLogger::LogError(
        Format("RequestSequence 乱了 messageId:{0},sequence:{1}", oldest.messageId, oldest.sequence));
}

void RequestSequence::reset() {
    m_Sequence = 0;
    m_Waiting.clear();
}

HALCYON_DESCRIBE(RequestSequence) {
    type.Constructor<>()
        .Method("addRequest", &RequestSequence::addRequest, nullptr, nullptr)
        .Method("completeQuest", &RequestSequence::completeQuest)
        .Method("reset", &RequestSequence::reset);
}

}  // namespace halcyon
