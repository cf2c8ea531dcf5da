#pragma once

#include "engine/object/Callback.h"

namespace halcyon {

/// What the world asks of whoever plays stories. Without one, its callers skip the step.
class IPlotPlayer {
public:
    static IPlotPlayer* Find() { return s_Installed.Get(); }
    static bool IsAnyPlaying() { return Find() && Find()->IsPlaying(); }

    /// While another one plays it does nothing, unless it is forced.
    virtual void PlayPlot(int plotId, bool force = false, Callback<void()> onComplete = {}) = 0;
    virtual void StopPlot(bool callBack) = 0;
    virtual bool IsPlaying() const = 0;
    virtual bool IsEnding() const = 0;  ///< whom it gives back now has not come just now

protected:
    ~IPlotPlayer() = default;
    void Install() { s_Installed = this; }

private:
    static Ref<IPlotPlayer> s_Installed;
};

inline Ref<IPlotPlayer> IPlotPlayer::s_Installed;

}  // namespace halcyon
