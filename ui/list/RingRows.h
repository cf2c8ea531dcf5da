#pragma once

#include <algorithm>
#include <vector>

namespace halcyon {

/// Rows that follow one another along one axis, with a gap behind each. Places grow in the direction of the
/// rows. Rows of one length cost no memory, however many they are. They may overlap, but each starts at least
/// a unit behind the one before: all of them in one place would be in view together.
class RingRows {
public:
    RingRows() = default;
    /// `count` rows of one length.
    RingRows(float first, float gap, int count = 0, float length = 0)
        : m_First(first),
          m_Gap(count > 0 ? std::max(gap, 1 - length) : gap),
          m_Length(length),
          m_Count(std::max(count, 0)) {}
    void Append(float length);  ///< to rows that began without any

    int GetCount() const { return m_Count; }
    float StartOf(int row) const { return float(ExactStartOf(row)); }
    float EndOf(int row) const;

    // Binary searches. Each answers a number of rows, which is also the first row of which it does not hold.
    int CountStartingBefore(float place) const;
    int CountStartingBy(float place) const;  ///< or right there
    int CountEndingBefore(float place) const;

private:
    double ExactStartOf(int row) const;
    template <class Holds>
    int CountWhile(const Holds& holds) const;

    double m_First = 0, m_Gap = 0, m_Length = 0;
    int m_Count = 0;
    std::vector<double> m_Ends;  // only of rows with lengths of their own
};

}  // namespace halcyon
