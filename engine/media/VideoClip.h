#pragma once

#include <memory>
#include <string>

#include "engine/asset/AssetKind.h"

namespace halcyon {

/// An mp4 file, for a VideoPlayer. Its sound is not played.
class VideoClip : public Asset {
    HALCYON_CLASS(VideoClip, Asset)
public:
    /// A file that cannot be decoded is reported, and gives a clip of length 0.
    static AssetMaker Prepare(std::string bytes);

    double GetLength() const { return m_Length; }                                 ///< in seconds
    const std::shared_ptr<const std::string>& GetFile() const { return m_File; }  ///< null at length 0

private:
    void FreeResources() override;

    std::shared_ptr<const std::string> m_File;
    double m_Length = 0;
};

}  // namespace halcyon
