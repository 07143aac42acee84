import { expect, it } from "vitest"
import { getDragAutoScrollStep } from "./dragAutoScroll.ts"
import {
  getSectionDropSlot,
  getSectionOrderAfterDrop,
  getSectionStackIndices,
  normalizeWorkSidebarSectionOrder,
  type WorkSidebarSection
} from "./sectionOrder.ts"
import { getSidebarOverflow } from "./sidebarOverflow.ts"

it("repairs a stored order", () => {
  expect(normalizeWorkSidebarSectionOrder()).toEqual(["pinned", "projects", "tasks"])
  const stored = ["tasks", "gone", "pinned", "tasks", 4]
  expect(normalizeWorkSidebarSectionOrder(stored)).toEqual(["tasks", "pinned", "projects"])
})

const all: readonly WorkSidebarSection[] = ["pinned", "projects", "tasks"]

it.each<{
  when: string
  visible: readonly WorkSidebarSection[]
  moved: WorkSidebarSection
  target: WorkSidebarSection
  slot: number | null
  order: readonly WorkSidebarSection[]
}>([
  {
    when: "down over the last",
    visible: all,
    moved: "pinned",
    target: "tasks",
    slot: 3,
    order: ["projects", "tasks", "pinned"]
  },
  {
    when: "up over the first",
    visible: all,
    moved: "tasks",
    target: "pinned",
    slot: 0,
    order: ["tasks", "pinned", "projects"]
  },
  {
    when: "across a hidden one",
    visible: ["pinned", "tasks"],
    moved: "pinned",
    target: "tasks",
    slot: 2,
    order: ["projects", "tasks", "pinned"]
  },
  {
    when: "onto a hidden one",
    visible: ["pinned", "tasks"],
    moved: "pinned",
    target: "projects",
    slot: null,
    order: all
  },
  { when: "onto itself", visible: all, moved: "tasks", target: "tasks", slot: null, order: all }
])("drops a section $when", ({ visible, moved, target, slot, order }) => {
  expect(getSectionDropSlot(visible, moved, target)).toBe(slot)
  expect(getSectionOrderAfterDrop(all, visible, moved, target)).toEqual(order)
})

it("counts the visible sections above each one", () => {
  const isVisible = { pinned: true, projects: false, tasks: true }
  expect(getSectionStackIndices(["tasks", "projects", "pinned"], isVisible)).toEqual({
    tasks: 0,
    pinned: 1,
    projects: 2,
    dateGroups: 2
  })
})

it.each([
  { pointerY: 99, step: 0 },
  { pointerY: 100, step: -12 },
  { pointerY: 124, step: -6 },
  { pointerY: 148, step: 0 },
  { pointerY: 500, step: 12 },
  { pointerY: 501, step: 0 }
])("scrolls by $step with the pointer at $pointerY", ({ pointerY, step }) => {
  expect(getDragAutoScrollStep({ pointerY, top: 100, bottom: 500 })).toBe(step)
})

it("hides what goes beyond the limit", () => {
  expect(getSidebarOverflow([1, 2], 2, false).kind).toBe("fits")
  expect(getSidebarOverflow([1, 2, 3], 2, true).kind).toBe("expanded")
  expect(getSidebarOverflow([1, 2, 3], 2, false)).toEqual({
    kind: "collapsed",
    visibleItems: [1, 2],
    hiddenItems: [3]
  })
})
