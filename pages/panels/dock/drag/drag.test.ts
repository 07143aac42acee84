/*
 * Checks how a pointer position becomes a drop: first the zones of a pane, then the whole target
 * for a given layout, last the mark in the strip. The target cases go through
 * `panelDragTargetFromOver` with made-up areas, so they need neither a browser layout nor the drag
 * toolkit.
 */
import { describe, expect, it } from "vitest"
import { aGroup, aPanelState, aSplit } from "../fixtures/aPanelState.ts"
import { primaryNode } from "../layout/PanelLayoutNode.ts"
import type { PanelDndData } from "./PanelDndData.ts"
import {
  getVisibleInsertionIndex,
  panelDragTargetFromOver,
  panelDropZoneAt,
  type PanelDragTarget
} from "./PanelDragTarget.ts"

/**
 * The bands are a quarter of each side, 200 px across and 100 px down. So left ends at x 300,
 * right begins past 700, top ends at y 150 and bottom begins past 350.
 */
const place = { left: 100, top: 50, width: 800, height: 400 }

it.each([
  { at: "the left", x: 250, y: 250, zone: "left" },
  { at: "a corner", x: 110, y: 60, zone: "left" },
  { at: "the right", x: 710, y: 250, zone: "right" },
  { at: "the top", x: 500, y: 100, zone: "top" },
  { at: "the bottom", x: 500, y: 420, zone: "bottom" },
  { at: "the middle", x: 500, y: 250, zone: "center" }
])("finds $at of a pane", ({ x, y, zone }) => {
  expect(panelDropZoneAt(place, { x, y }, true)).toBe(zone)
})

// A quarter of 200 is 50, so the minimum of 64 holds: x 63 is still left, while 65 lies in the
// middle, which is not allowed here.
it("keeps bands of 64 px in a small pane, and none in one without a size", () => {
  const small = { left: 0, top: 0, width: 200, height: 200 }
  expect(panelDropZoneAt(small, { x: 63, y: 100 }, false)).toBe("left")
  expect(panelDropZoneAt(small, { x: 65, y: 100 }, false)).toBeNull()
  expect(panelDropZoneAt({ ...small, width: 0 }, { x: 0, y: 0 }, true)).toBeNull()
})

const inTabs = (groupId: string, index: number): PanelDragTarget => ({
  kind: "tabs",
  groupId,
  index
})
/**
 * The id of a tab is the letter at its index in the group id: index 1 of "abc" is tab "b".
 */
const tab = (groupId: string, index: number): PanelDndData => ({
  type: "tab",
  tabId: groupId[index]!,
  groupId,
  index
})
const pane = (nodeId: string): PanelDndData => ({ type: "pane", nodeId, allowCenter: true })
/** Tabs are 100 px wide, panes 400. */
const over = (data: unknown, size = 100) => ({
  data: { current: data },
  rect: { left: 0, top: 0, width: size, height: size }
})

const state = aPanelState(
  aSplit("horizontal", primaryNode, aSplit("vertical", aGroup("abc"), aGroup("d")))
)
/**
 * At x 10 the pointer is left of the middle, which from right to left means after the tab, and the
 * right edge of a pane.
 */
const mirroredTarget = (data: PanelDndData, size: number) =>
  panelDragTargetFromOver(over(data, size), { x: 10, y: 50 }, state, "a", true)

describe("the target under the pointer", () => {
  // The middle of a tab is at 50, and 50 itself counts as after. Tab "b" over index 0 at 50 would
  // get index 1, where it already stands, so there is no target.
  it.each<readonly [string, string, PanelDndData, number, PanelDragTarget | null]>([
    ["goes before a tab", "c", tab("abc", 0), 49, inTabs("abc", 0)],
    ["goes after its middle", "a", tab("abc", 1), 50, inTabs("abc", 2)],
    ["stays in its place", "b", tab("abc", 0), 50, null],
    ["stays before its neighbour", "b", tab("abc", 2), 49, null],
    ["joins another strip", "d", tab("abc", 2), 99, inTabs("abc", 3)],
    ["knows no strip without its tabs", "a", { type: "tab-list", groupId: "d" }, 50, null],
    ["has gone", "x", tab("abc", 0), 10, null]
  ])("%s", (_, tabId, data, x, target) => {
    expect(panelDragTargetFromOver(over(data), { x, y: 18 }, state, tabId)).toEqual(target)
  })

  it.each<readonly [string, string, string, number, string | null]>([
    ["joins another group", "a", "d", 200, "center"],
    ["does not join its own", "a", "abc", 200, null],
    ["parts from its group", "a", "abc", 10, "left"],
    ["does not part from itself", "d", "d", 10, null]
  ])("%s", (_, tabId, nodeId, x, zone) => {
    // A pane of 400 has bands of 100, so x 200 is the center and x 10 the left.
    const target = panelDragTargetFromOver(over(pane(nodeId), 400), { x, y: 200 }, state, tabId)
    expect(target).toEqual(zone && { kind: "pane", nodeId, zone })
  })

  it("is mirrored where texts run from the right", () => {
    expect(mirroredTarget(tab("d", 0), 100)).toEqual(inTabs("d", 1))
    expect(mirroredTarget(pane("d"), 400)).toEqual({ kind: "pane", nodeId: "d", zone: "right" })
  })

  it("ignores areas that are not the dock's", () => {
    // The numeric `tabId` fails the check of the data, so the area counts as unknown.
    const foreign = over({ type: "tab", tabId: 1 })
    expect(panelDragTargetFromOver(foreign, { x: 1, y: 1 }, state, "a")).toBeNull()
  })
})

// Tab "a" stands at 0, so a drop at 0 or 1 leaves it there. Tab "x" is not in the strip, so its
// index is kept.
it.each([
  ["a", 0, null],
  ["a", 1, null],
  ["a", 2, 2],
  ["x", 1, 1],
  [null, 0, 0]
])("marks the drop of %j at %i", (tabId, index, marked) => {
  expect(getVisibleInsertionIndex(["a", "b"], tabId, index)).toBe(marked)
})
