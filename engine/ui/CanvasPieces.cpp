/*
 * Draws the children of a canvas as joined triangles that are made again only when their look,
 * turn or size changes. Collecting, between BeginCollecting and EndCollecting, cuts the content's
 * elements into one range for each child and takes over what is still good. Marks then gather in
 * m_Marked until Draw, where Update places or joins the marked pieces and Keep lays out stretches
 * over all of them. A piece's number gives both its entry in m_Kept and its group there, so a
 * piece whose number changes must be added anew.
 */
#include "engine/ui/CanvasPieces.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/ui/Canvas.h"
#include "engine/ui/FontSet.h"
#include "engine/ui/GlyphPages.h"

namespace halcyon {

// ---- Collecting ----

void CanvasPieces::BeginCollecting() {
    // The isMarked flags stay on in the former pieces; Collect turns each into a new entry here.
    m_Marked.clear();
    std::swap(m_Pieces, m_FormerPieces);
    std::swap(m_Content.m_Elements, m_FormerElements);
}

void CanvasPieces::Collect(Transform& root, int scope) {
    // Elements carry the number of their scope, so none can be taken over once that has changed.
    if (std::exchange(m_Scope, scope) != scope) m_FormerPieces.clear();

    // It may be one that was there before, and has all that was kept of it.
    const std::size_t number = m_Pieces.size();
    Piece& piece = m_Pieces.emplace_back();
    RectTransform* const rect = root.AsRect();
    // Must be read before anything below sets m_Piece anew. A negative number becomes a huge one
    // here and fails the range check. The number may also be that of a piece the object was merely
    // part of, hence the comparison with the root.
    const std::size_t former = rect ? std::size_t(rect->m_Piece) : m_FormerPieces.size();
    if (former < m_FormerPieces.size() && m_FormerPieces[former].root == rect)
        piece = std::move(m_FormerPieces[former]);
    const bool isSame = piece.canJoin && !piece.isStale, isElsewhere = !isSame || number != former;
    piece.root = rect;
    piece.canJoin = true;

    std::vector<CanvasContent::Element>& elements = m_Content.m_Elements;
    const std::size_t firstElement = elements.size();
    if (isSame) {
        // Only the root's number has to follow: MarkAround climbs to the root before it reads one.
        rect->m_Piece = int(number);
        // The piece's range still counts in the former elements here; it is set to the new ones
        // only after the copy.
        const auto begin = m_FormerElements.begin();
        elements.insert(elements.end(), begin + std::ptrdiff_t(piece.firstElement),
                        begin + std::ptrdiff_t(piece.endElement));
    } else {
        m_Content.CollectChild(*root.Owner(), scope);
    }
    piece.firstElement = firstElement;
    piece.endElement = elements.size();

    if (number / KeptTriangles::kMostGroups == m_Kept.size()) m_Kept.emplace_back();
    if (isElsewhere) KeptOf(number).Clear();
    // The flag is cleared first, because Mark lists a piece only if its flag was off, and the list
    // was emptied when collecting began.
    if (std::exchange(piece.isMarked, false) || isElsewhere) Mark(number, false);
}

void CanvasPieces::EndCollecting() {
    m_FormerElements.clear();
    m_FormerPieces.clear();
    // Rounded up: if each took 4 pieces, 9 pieces would need (9 + 3) / 4 = 3.
    m_Kept.resize((m_Pieces.size() + KeptTriangles::kMostGroups - 1) / KeptTriangles::kMostGroups);
    // Stretches hold pointers into m_Kept and ranges of elements, and both may have moved. Keep
    // renews them before the next stretch is drawn.
    m_IsKept = false;
}

void CanvasPieces::Note(Transform& part) {
    // Before the first piece this gives -1, which MarkAround passes over.
    if (RectTransform* rect = part.AsRect())
        rect->m_Piece = int(m_Pieces.size()) - 1;
    else
        LeaveApart();  // it would not tell that it moves
}

void CanvasPieces::LeaveApart() {
    if (!m_Pieces.empty()) m_Pieces.back().canJoin = false;
}

// ---- Marks ----

void CanvasPieces::MarkAround(const Transform& part, bool isStale) {
    const Transform* const canvas = m_Content.m_Canvas.GetTransform().Get();
    const Transform* root = &part;
    // Ends at the canvas's child, or at the topmost object if the canvas is not above the part.
    while (root->Parent() && root->Parent() != canvas)
        root = root->Parent();
    const RectTransform* rect = root->AsRect();
    if (rect && std::size_t(rect->m_Piece) < m_Pieces.size()) Mark(std::size_t(rect->m_Piece), isStale);
}

void CanvasPieces::Mark(std::size_t number, bool isStale) {
    Piece& piece = m_Pieces[number];
    piece.isStale = piece.isStale || isStale;
    if (!std::exchange(piece.isMarked, true)) m_Marked.push_back(number);
}

void CanvasPieces::MarkAll(bool areStale) {
    for (std::size_t i = 0; i < m_Pieces.size(); ++i)
        Mark(i, areStale);
}

// While the zoom is under way the old triangles stay, and are joined anew once the size holds for
// a frame. From 100 to 110 pixels per unit, the first frame at 110 zooms and returns; the second
// finds 100 / 110 off by 0.09 and marks all. New fonts or letters do not wait.
void CanvasPieces::CheckSetting(const CanvasContent::PixelGrid& pixels) {
    constexpr float kSameSize = 0.001f;
    const auto isAnother = [&](float size) { return std::abs(size / pixels.pixelsPerUnit - 1) > kSameSize; };
    const bool zooms = isAnother(std::exchange(m_LastPixelsPerUnit, pixels.pixelsPerUnit));
    const unsigned fonts = FontSet::GetLatestVersion(), letters = GlyphPages::Atlas().Generation();
    if (fonts == m_Setting.fonts && letters == m_Setting.letters &&
        (zooms || !isAnother(m_Setting.pixelsPerUnit)))
        return;
    m_Setting = {pixels.pixelsPerUnit, fonts, letters};
    MarkAll(true);
}

// ---- Drawing ----

bool CanvasPieces::Draw(const Frame& frame, const CanvasContent::State& around) {
    if (m_Pieces.empty()) return false;
    // What is kept is neither fitted to the pixels nor masked nor faded.
    const CanvasContent::State state = m_Content.StateIn(m_Scope, around);
    // Decided before anything is added to the list, so that false means nothing was drawn.
    if (frame.pixels.isUpright || state.masks > 0 || state.alpha < 1) return false;

    // These belong to no piece and come first in drawing order. CheckSetting must precede Update,
    // which handles the marks it makes.
    m_Content.DrawElements(frame, around, 0, m_Pieces.front().firstElement);
    CheckSetting(frame.pixels);
    Update(frame);
    for (const Stretch& stretch : m_Stretches)
        if (stretch.kept)
            DrawStretch(frame, stretch, state);
        else
            m_Content.DrawElements(frame, around, stretch.first, stretch.end);
    return true;
}

/// Places those that have moved, and joins what is not good any more or has been turned or stretched.
void CanvasPieces::Update(const Frame& frame) {
    const std::uint32_t placement = m_Content.m_Canvas.GetTransform()->GetPlacementVersion();
    if (std::exchange(m_PlacementVersion, placement) != placement) MarkAll(false);

    static std::vector<std::size_t> marked;  // memory for all
    marked.clear();
    // Join may mark a piece again while this loop runs. That goes into the emptied m_Marked and
    // waits for the next Draw.
    std::swap(marked, m_Marked);
    for (const std::size_t number : marked) {
        Piece& piece = m_Pieces[number];
        piece.isMarked = false;
        const RectTransform* root = piece.canJoin ? piece.root.Get() : nullptr;
        if (!root) continue;
        const Matrix4& toWorld = root->GetLocalToWorld();
        // Joined vertices are relative to the root's place, so a change in row 3 alone needs only
        // Place.
        const bool isAsJoined =
            std::equal(toWorld.m.begin(), toWorld.m.begin() + 3, piece.joinedFor.m.begin());
        if (piece.isStale || !isAsJoined) Join(frame, number, toWorld);
        KeptOf(number).Place(number % KeptTriangles::kMostGroups, toWorld.Point({}));
    }
    if (!m_IsKept) Keep();
}

void CanvasPieces::Join(const Frame& frame, std::size_t number, const Matrix4& toWorld) {
    static DrawList items;
    static JoinedGraphics former;
    items.Clear();
    Piece& piece = m_Pieces[number];
    const bool isAtRest = m_Content.AddPlain(frame, piece.firstElement, piece.endElement, items);
    // The last triangles are held for the comparison below; former was left empty by the previous
    // call.
    std::swap(piece.joined, former);
    piece.joined.Join(items, toWorld.Point({}));
    piece.joinedFor = toWorld;
    piece.isStale = m_Content.m_IsDirty;  // a graphic may have changed the hierarchy while it was built
    if (!isAtRest) Mark(number, true);    // its letters change once more

    // A bar that shrinks, say, has the same triangles.
    KeptTriangles& kept = KeptOf(number);
    // With the same triangles, new vertices are enough. Otherwise the whole entry is emptied, and
    // Keep adds the groups of all its pieces again, not just this one's.
    if (!piece.joined.HasTrianglesOf(former)) {
        kept.Clear();
        m_IsKept = false;
    } else if (!kept.IsEmpty()) {
        kept.SetVertices(number % KeptTriangles::kMostGroups, piece.joined.vertices);
    }
    former.Clear();
}

void CanvasPieces::Keep() {
    static const JoinedGraphics nothing;
    m_IsKept = true;
    m_Stretches.clear();
    m_Parts.clear();
    bool isNew = false;
    std::size_t index = 0;
    for (std::size_t i = 0; i < m_Pieces.size(); ++i) {
        const std::size_t group = i % KeptTriangles::kMostGroups;
        KeptTriangles& kept = KeptOf(i);
        if (group == 0) {
            // Asked at group 0 only, before AddGroup puts anything in, and valid for all groups of
            // this entry.
            isNew = kept.IsEmpty();
            index = 0;
        }
        const Piece& piece = m_Pieces[i];
        const auto& [vertices, triangles, parts] = piece.canJoin ? piece.joined : nothing;
        // A piece that cannot join adds an empty group, so that the groups after it keep their
        // numbers.
        if (isNew) kept.AddGroup(vertices, triangles);
        if (!piece.canJoin && piece.firstElement < piece.endElement)
            m_Stretches.push_back({.first = piece.firstElement, .end = piece.endElement});
        for (std::size_t j = 0; j < parts.size(); ++j) {
            const auto& [material, texture, first] = parts[j];
            // A stretch may run on across pieces. One drawn by elements has no kept triangles and
            // so ends the run, which keeps the drawing order.
            if (m_Stretches.empty() || m_Stretches.back().kept != &kept ||
                m_Stretches.back().material != material || m_Stretches.back().texture != texture)
                m_Stretches.push_back({&kept, material, texture, m_Parts.size()});
            const std::size_t end = j + 1 < parts.size() ? parts[j + 1].firstIndex : triangles.size();
            // Indexes count on through the entry. Pieces with 12 indexes, split at 6, and then 6
            // give 0 to 6, 6 to 12 and 12 to 18.
            m_Parts.push_back({group, index, index + end - first});
            index += end - first;
            m_Stretches.back().end = m_Parts.size();
        }
    }
}

/// From the first part that is seen to the last one, whatever lies between them.
void CanvasPieces::DrawStretch(const Frame& frame, const Stretch& stretch,
                               const CanvasContent::State& state) {
    std::size_t firstIndex = 0, endIndex = 0;
    Bounds bounds;
    for (std::size_t i = stretch.first; i < stretch.end; ++i) {
        const Part& part = m_Parts[i];
        const Bounds seen = stretch.kept->GetBounds(part.group);
        if (!frame.list.Shows(seen, frame.layer)) continue;
        // Empty bounds mean that no part has been seen yet. If only the middle one of three parts
        // is hidden, its triangles are still drawn, so that one item is enough.
        if (bounds.IsEmpty()) firstIndex = part.firstIndex;
        endIndex = part.endIndex;
        bounds.Add(seen.min);
        bounds.Add(seen.max);
    }
    if (bounds.IsEmpty()) return;
    DrawItem item = CanvasContent::CommonItem(frame, state);
    item.triangles = stretch.kept->GetTriangles().subspan(firstIndex, endIndex - firstIndex);
    item.kept = stretch.kept;
    item.keptBounds = bounds;
    item.material = stretch.material.Get();
    item.texture = stretch.texture.Get();
    frame.list.Add(item);
}

}  // namespace halcyon
