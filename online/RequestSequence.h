#pragma once

#include <deque>

#include "engine/object/Type.h"
#include "engine/object/Value.h"

namespace halcyon {

/// Numbers the requests that expect a completion. The server completes them in the order in which they were
/// sent; one completion out of order drops all that wait.
class RequestSequence final : public Counted {
    HALCYON_CLASS(RequestSequence, Counted)
public:
    using WhenCompleted = Callback<void(int errorId, const Value& param)>;

    std::int64_t addRequest(int messageId, WhenCompleted callback, Value param);  ///< from 1 on
    void completeQuest(int errorId, std::int64_t sequence);
    void reset();  ///< no callback runs

private:
    struct SequenceVO {
        int messageId;
        std::int64_t sequence;
        WhenCompleted callback;
        Value param;
    };
    std::deque<SequenceVO> m_Waiting;
    std::int64_t m_Sequence = 0;
};

}  // namespace halcyon
