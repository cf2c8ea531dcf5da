#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/graph/model/NodeVO.h"
#include "game/graph/runtime/GraphPropertyUtil.h"

namespace halcyon {

class GraphNodeRuntime;

/// A node of the tree that plays a graph: built (`Init`), playing, then finished by `complete` or `stop`.
/// Once the node above it was stopped, it does not start any more.
class GraphNode : public Counted {
    HALCYON_CLASS(GraphNode, Counted)
public:
    void Init(GraphNodeRuntime& runtime, NodeVO* stored);
    void startPlay();
    void stop();  ///< an error on the way is logged, and the stop goes on
    /// Its runtime has no more use for it: it lets go of what may hold it in turn.
    virtual void OnDiscard() {}
    void Tick() {
        if (IsPlaying()) OnTick();
    }

    bool getCanNext() const { return m_CanNext; }                   ///< false ends the sequence that holds it
    bool IsComplete() const { return m_State == State::Finished; }  ///< also when it was stopped
    bool IsPlaying() const { return m_State == State::Playing; }
    NodeVO* GetNodeVo() const { return m_NodeVo.Get(); }  ///< none for the sequences that the runtime makes
    int GetNodeId() const { return m_NodeId; }            ///< -1 for those

protected:
    void complete();  ///< nothing once it has finished, so that late answers do no harm

    virtual bool canNext() { return true; }  ///< asked when it starts
    virtual void OnTick() {}
    virtual void OnInit() {}
    virtual void OnStartPlay() {}
    virtual void OnStop() {}
    virtual void OnComplete() {}

    // Its settings, for OnInit. A required one that is missing is an Error.
    const NodePropertyVO* FindSetting(std::string_view key) const;
    const NodePropertyVO& Require(std::string_view key) const;
    template <class T>
    void Require(std::string_view key, T& field) const {
        GraphPropertyUtil::Read(Require(key).proValue, field);
    }
    template <class T>
    void Optional(std::string_view key, T& field) const {
        if (const NodePropertyVO* setting = FindSetting(key))
            GraphPropertyUtil::Read(setting->proValue, field);
    }
    [[noreturn]] void Refuse(std::string_view key, std::string_view problem) const;
    std::string GetLabel() const;

    GraphNodeRuntime* GetRuntime() const;
    void Adopt(GraphNode& child);  ///< an Error for one that has a parent, or lies above

private:
    Ref<GraphNodeRuntime> m_GraphNodeRuntime;
    Ref<GraphNode> m_Parent;
    Ptr<NodeVO> m_NodeVo;
    int m_NodeId = -1;
    enum class State : std::uint8_t { Ready, Playing, Finished } m_State = State::Ready;
    bool m_CanNext = true;
};

}  // namespace halcyon
