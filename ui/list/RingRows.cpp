/*
 * Finds where rows start and end, by a formula for rows of one length and from stored ends for
 * appended ones, and searches them by place.
 */
#include "ui/list/RingRows.h"

namespace halcyon {

void RingRows::Append(float length) {
    // The minimum keeps starts a unit apart: with gap -30 and length 20, 31 is added, so the next
    // row starts 1 further on.
    m_Ends.push_back(ExactStartOf(m_Count++) + std::max<double>(length, 1 - m_Gap));
}

double RingRows::ExactStartOf(int row) const {
    if (row == 0) return m_First;
    return m_Ends.empty() ? m_First + row * (m_Length + m_Gap) : m_Ends[std::size_t(row - 1)] + m_Gap;
}

float RingRows::EndOf(int row) const {
    return float(m_Ends.empty() ? ExactStartOf(row) + m_Length : m_Ends[std::size_t(row)]);
}

template <class Holds>
int RingRows::CountWhile(const Holds& holds) const {
    // Halving works only because starts and ends grow with the row, so the condition holds for a
    // leading run.
    int low = 0, high = m_Count;
    while (low < high) {
        const int middle = low + (high - low) / 2;
        if (holds(middle))
            low = middle + 1;
        else
            high = middle;
    }
    return low;
}

int RingRows::CountStartingBefore(float place) const {
    return CountWhile([&](int row) { return StartOf(row) < place; });
}

int RingRows::CountStartingBy(float place) const {
    return CountWhile([&](int row) { return StartOf(row) <= place; });
}

int RingRows::CountEndingBefore(float place) const {
    return CountWhile([&](int row) { return EndOf(row) < place; });
}

}  // namespace halcyon
