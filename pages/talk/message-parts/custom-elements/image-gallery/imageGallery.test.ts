/*
 * Checks the pure parts of the gallery without rendering: the span for a size, the packing into
 * rows, and the choice of pictures.
 */
import { expect, it } from "vitest"
import { assignRows, getImageColSpan } from "./galleryGrid.ts"
import { parseCustomGalleryImages } from "./galleryImages.ts"

// 100 × 600 gives 3 / 6 = 0.5 columns and is raised to 2; null and 0 fall back to 400 × 300, which
// gives 4.
it.each([
  { width: 400, height: 300, colSpan: 4 },
  { width: 100, height: 600, colSpan: 2 },
  { width: 9000, height: 300, colSpan: 8 },
  { width: null, height: 0, colSpan: 4 }
])("gives a picture of $width × $height $colSpan columns", ({ colSpan, ...size }) => {
  const image = { referenceId: 1, ...size }
  const spans = { rowHeight: 3, minColSpan: 2, maxColSpan: 8 }
  expect(getImageColSpan({ image, ...spans }).colSpan).toBe(colSpan)
})

it("fills all rows but the last from edge to edge", () => {
  // The ideals are 5, 5.1 and 4.2. The first row has 2 columns left: the second picture takes one,
  // then the first, so both end at 6.
  const gridItemColSpans = [5, 5, 4].map((colSpan, referenceId) => ({
    referenceId,
    idealColSpan: colSpan + referenceId / 10,
    colSpan
  }))
  const placed = assignRows({ numberOfColumns: 12, gridItemColSpans })
  expect(placed.map(({ rowStart, colSpan }) => [rowStart, colSpan])).toEqual([
    [1, 6],
    [1, 6],
    [2, 4]
  ])
  // The widening must not reach back into the input.
  expect(gridItemColSpans[0]?.colSpan).toBe(5)
})

it("leaves out pictures of pages that want it, and those that nobody knows", () => {
  const references = ["https://a.example/1", "https://b.example/pins.example/2"].map(
    (page, id) => ({
      id,
      title: "Shelves",
      metadata: { original_page_url: page }
    })
  )
  // Id "2" has no reference, and the blocked word stands in the path of page 1, not in its host.
  const { customGalleryImages, containsBlockedImages } = parseCustomGalleryImages({
    referenceIds: ["0", "1", "2"],
    references,
    blockedImageSources: ["pins.example"]
  })
  expect(customGalleryImages.map(({ referenceId }) => referenceId)).toEqual([0])
  expect(containsBlockedImages).toBe(true)
})
