#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/render/Picture.h"

namespace halcyon {

/// The pictures of an mp4 file in memory, one after the other. Whatever it says, nothing else is opened.
class VideoDecoder {
public:
    explicit VideoDecoder(std::shared_ptr<const std::string> file);  ///< an Error for what it cannot decode
    ~VideoDecoder();

    double GetLength() const;  ///< in seconds

    /// When the next picture is due; nothing behind the last one, or where the file is damaged.
    std::optional<double> GetNextTime();
    void Advance();               ///< the next picture becomes the current one
    void Rewind(double seconds);  ///< to a picture at or before that time

    /// The current one, scaled to the size that `picture` has. False before the first.
    bool Draw(Picture& picture);

private:
    struct Parts;
    std::unique_ptr<Parts> m_Parts;
};

}  // namespace halcyon
