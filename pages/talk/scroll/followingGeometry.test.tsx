/*
 * Measures real elements in a viewport of 600 pixels and compares the results with offsets that
 * can be worked out by hand. `draw` mounts the marked structure that the measuring functions
 * search, with heights from each test's table. The tests cover the offset that is followed, the
 * room made for scrolling, the reading of a translation, the placing of an item and the choice of
 * what counts as seen.
 */
import { expect, it } from "vitest"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import {
  contentTranslateY,
  measureFollowingGeometry,
  setContentMinHeight
} from "./followingGeometry.ts"
import { BOTTOM_FOLLOW_GAP_PROPERTY, findItemElement } from "./markers.ts"
import { placementScrollTop } from "./scrollDestination.ts"
import { visibleElementAtViewportStart } from "./visibleAnchor.ts"

/**
 * Heights in pixels. A size left out is 0, but its element is still there.
 */
interface Sizes {
  readonly before?: number
  readonly active?: number
  readonly after?: number
  readonly end?: number
  readonly isGenerating?: boolean
}

/** A viewport of 600 pixels with three items, the second of which is the latest exchange. */
async function draw({ before = 0, active = 0, after = 0, end = 0, isGenerating = false }: Sizes) {
  await mount(
    <div
      id="viewport"
      data-chat-shell-generating={isGenerating}
      style={{ height: 600, overflowY: "auto" }}
    >
      <div>
        <div data-chat-shell-intrinsic-content="">
          <div data-conversation-item-key="before" style={{ height: before }} />
          <div
            data-conversation-item-key="active"
            data-chat-shell-active-exchange=""
            style={{ height: active }}
          />
          <div data-conversation-item-key="after" style={{ height: after }} />
        </div>
        <div data-chat-shell-content-end="" style={{ height: end }} />
      </div>
    </div>
  )
  const viewport = document.getElementById("viewport")!
  return { viewport, content: viewport.firstElementChild as HTMLElement }
}

// A short answer keeps its question at the top, at 1000. One of 700 ends at 1700, and 1700 - 600 =
// 1100 shows that end. The 50 pixels after it make 1150, but do not count during generation.
it.each([
  { when: "the answer is short", before: 1000, active: 100, end: 50, top: 1000 },
  { when: "the answer fills the view", before: 1000, active: 700, top: 1100 },
  { when: "something follows it", before: 1000, active: 700, end: 50, top: 1150 },
  { when: "that has to wait", before: 1000, active: 700, end: 50, isGenerating: true, top: 1100 },
  { when: "everything fits", active: 300, top: 0 }
])("follows the latest exchange when $when", async ({ top, ...sizes }) => {
  const { viewport, content } = await draw(sizes)
  expect(measureFollowingGeometry(viewport)?.followingTop).toBe(top)
  // A shift of the content moves what is measured on screen, and has to be taken out again for the
  // same result.
  content.style.translate = "0px -40px"
  expect(measureFollowingGeometry(viewport)?.followingTop).toBe(top)
})

// Room is made just for a range above 1 pixel, so 1 gives none and 1.5 does. In the last case the
// exchange begins at 90, which outweighs the held 40.
it.each([
  { active: 100, held: 0, minHeight: "" },
  { active: 100, held: 1, minHeight: "" },
  { active: 100, held: 1.5, minHeight: "calc(100% + 1.5px)" },
  { before: 90, active: 100, held: 40, minHeight: "calc(100% + 90px)" }
])("makes room to scroll: $minHeight", async ({ held, minHeight, ...sizes }) => {
  const { viewport, content } = await draw(sizes)
  // An old value is there first, so the empty results prove that it is removed.
  content.style.minHeight = "10px"
  setContentMinHeight(viewport, content, held)
  expect(content.style.minHeight).toBe(minHeight)
})

it("keeps the rest of the view free below a short answer while it is followed", async () => {
  const { viewport, content } = await draw({ before: 1000, active: 100 })
  setContentMinHeight(viewport, content, 0, true)
  // The question at the top needs offset 1000 and the end of the items 1100 - 600 = 500, which
  // leaves 500 pixels free.
  expect(content.style.getPropertyValue(BOTTOM_FOLLOW_GAP_PROPERTY)).toBe("500px")
  setContentMinHeight(viewport, content, 0, false)
  expect(content.style.getPropertyValue(BOTTOM_FOLLOW_GAP_PROPERTY)).toBe("")
})

it.each([
  ["none", 0],
  ["12px", 0],
  ["0px -40px", -40]
])("reads the translation %s as %d pixels", async (translate, y) => {
  const { content } = await draw({})
  content.style.translate = translate
  expect(contentTranslateY(content)).toBe(y)
})

// `seenAt` is where the item's top stands in the view. The tall one ends 440 pixels down. With 50
// pixels below it, it ends at 550, so that what follows reaches the bottom exactly.
it.each([
  { item: "short", active: 100, after: 300, seenAt: 0 },
  { item: "tall", active: 800, after: 300, seenAt: 440 - 800 },
  { item: "tall, with little below", active: 800, after: 50, seenAt: 550 - 800 }
])("places an item that is $item", async ({ active, after, seenAt }) => {
  const { viewport } = await draw({ before: 1000, active, after })
  const placed = placementScrollTop(viewport, findItemElement(viewport, "active")!)
  expect(1000 - placed).toBe(seenAt)
})

it("takes an item itself for what is seen when hardly any of it is", async () => {
  const { viewport } = await draw({ before: 1000, active: 1000 })
  const item = findItemElement(viewport, "before")!
  // Leaves one pixel of the first item in view.
  viewport.scrollTop = 999
  const seen = visibleElementAtViewportStart(
    viewport.getBoundingClientRect(),
    item,
    item.getBoundingClientRect()
  )
  expect(seen).toBe(item)
})
