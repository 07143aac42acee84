/*
 * Checks how stored docks and tab histories are written and read back. Most cases take one sound
 * record, spoil a single part of it and look at what parsing leaves: null for the whole, or the
 * groups that survive. The later tests cover the memory that lasts as long as the page, and the
 * limits and order of the visit history.
 */
import { expect, it } from "vitest"
import { aGroup, aPanelState, aSplit, aTab } from "../fixtures/aPanelState.ts"
import { findPanelGroup, listGroups } from "../layout/findInLayout.ts"
import { primaryNode } from "../layout/PanelLayoutNode.ts"
import { readStoredPanelState, writeStoredPanelState } from "./panelStorage.ts"
import { parseStoredPanelState, toStoredPanelState } from "./StoredPanelState.ts"
import { recordTabVisit, refreshTabVisit, type VisitedScope } from "./tabVisits.ts"

const kinds = new Set(["note"])
const layout = { kind: "layout" } as const
/**
 * The primary node beside two groups, one with the tabs a and b, the other with c. The cases below
 * override single fields of it by spreading.
 */
const sound = toStoredPanelState(
  aPanelState(aSplit("horizontal", primaryNode, aSplit("vertical", aGroup("ab"), aGroup("c")))),
  layout,
  kinds
)
/**
 * Each split gets the id "s", so nested ones repeat it; the test of repeated ids relies on that.
 */
const split = (first: unknown, second: unknown) => ({
  kind: "split",
  id: "s",
  direction: "horizontal",
  ratio: 0.5,
  first,
  second
})
const read = (record: unknown) => parseStoredPanelState(record, "session", kinds)
/**
 * Throws when the record is refused, so a case that should only lose parts fails if it loses
 * everything.
 */
const groupsOf = (record: unknown) => listGroups(read(record)!.root).map(({ tabIds }) => tabIds)

it.each<readonly [string, unknown]>([
  ["text", "x"],
  ["another version", { ...sound, version: 0 }],
  ["another scope", { ...sound, scopeId: "other" }],
  ["a layout without the page itself", { ...sound, root: aGroup("a") }],
  ["a layout with it twice", { ...sound, root: split(primaryNode, primaryNode) }]
])("refuses %s", (_, record) => {
  expect(read(record)).toBeNull()
})

// Each row lists the groups that are left. In "a tab in two groups" the first group takes a and b,
// so the second keeps only c. In "a broken pane" the unreadable side gives null and its split is
// replaced by the other side.
it.each<readonly [string, unknown, readonly (readonly string[])[]]>([
  ["unknown tabs", { ...sound, root: split(primaryNode, aGroup("xy")) }, []],
  [
    "a tab in two groups",
    { ...sound, root: split(primaryNode, split(aGroup("ab"), aGroup("bc"))) },
    [["a", "b"], ["c"]]
  ],
  ["a tab under another key", { ...sound, tabs: { a: aTab("b"), c: aTab("c") } }, [["c"]]],
  [
    "a preview that is a text",
    { ...sound, tabs: { ...sound.tabs, c: { ...aTab("c"), preview: "yes" } } },
    [["a", "b"]]
  ],
  [
    "a second tab of the same instance",
    { ...sound, tabs: { ...sound.tabs, c: { ...aTab("c"), instanceId: "a" } } },
    [["a", "b"]]
  ],
  [
    "a broken pane",
    { ...sound, root: split(primaryNode, split({ kind: "?" }, aGroup("c"))) },
    [["c"]]
  ]
])("drops %s", (_, record, groups) => {
  expect(groupsOf(record)).toEqual(groups)
})

it("bounds ratios, and forgets a view and a focus whose group has gone", () => {
  // The ratio 1.5 is brought down to 0.9. No group in this root has the id "c", so the maximized
  // view falls back to the layout and the focus to null.
  const root = { ...split(primaryNode, aGroup("a")), ratio: 1.5 }
  const view = { kind: "maximized", groupId: "c" }
  expect(read({ ...sound, root, view, lastFocusedGroupId: "c" })).toMatchObject({
    root: { ratio: 0.9 },
    view: layout,
    lastFocusedGroupId: null
  })
})

it("gives a repeated group or split id a new one, and the first keeps it", () => {
  // The group of c takes the id of the group before it, while the outer and the inner split are
  // both "s".
  const twins = split(aGroup("ab"), { ...aGroup("c"), id: "ab" })
  const { root } = read({ ...sound, root: split(primaryNode, twins) })!
  expect(findPanelGroup(root, "ab")?.tabIds).toEqual(["a", "b"])
  expect(new Set(listGroups(root).map(({ id }) => id)).size).toBe(2)
  expect(root).toMatchObject({
    id: "s",
    second: { id: expect.not.stringMatching(/^s$/) as string }
  })
})

it("remembers more for the same page than it keeps for the next", () => {
  // No kind is persisted, so a tab that comes back after writing can only come from the page's
  // memory.
  const keys = { storageKey: "dock", persistedKinds: new Set<string>(), rememberedKinds: kinds }
  const state = aPanelState(aSplit("horizontal", primaryNode, aGroup("a")))
  const restore = (storageKey: string | null) =>
    readStoredPanelState({ ...keys, storageKey, scopeId: "session" })
  expect(restore("dock")).toBeNull()
  writeStoredPanelState({ ...keys, state, view: layout })
  expect(restore("dock")).toEqual({ ...state, view: layout })
  expect(restore(null)).toBeNull()
})

it("keeps the last 20 visits of a tab, the latest tab and scope first", () => {
  // The empty url is there to be left out, and b cannot be reopened, so its input must be left out
  // too.
  const a = { ...aTab("a"), canReopen: true, input: { page: 2 }, url: "" }
  const b = { ...aTab("b"), canReopen: false, input: { page: 2 } }
  let scopes: readonly VisitedScope[] = recordTabVisit([], "one", b, 0)
  scopes = recordTabVisit(scopes, "two", b, 0)
  // Tab a is shown 21 times, at 1 to 21. With 20 times kept, the first falls away and 2 to 21
  // remain.
  for (let now = 1; now <= 21; now++) scopes = recordTabVisit(scopes, "one", a, now)
  expect(scopes.map(({ scopeId }) => scopeId)).toEqual(["one", "two"])
  const [visit, other] = scopes[0]!.tabs
  expect(visit).toMatchObject({ instanceId: "a", input: { page: 2 } })
  expect(visit).not.toHaveProperty("url")
  expect(visit!.visits).toEqual(Array.from({ length: 20 }, (_, index) => index + 2))
  expect(other).not.toHaveProperty("input")

  const renamed = refreshTabVisit(scopes, "one", { ...b, title: "New" })
  expect(renamed[0]!.tabs.map(({ title }) => title)).toEqual(["A", "New"])
  // The very same array must come back, not an equal one, because visitedTabs.set skips the
  // writing when it gets the array it already has.
  expect(refreshTabVisit(scopes, "three", b)).toBe(scopes)
})
