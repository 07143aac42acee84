/*
 * Checks single actions and layout questions on small trees built by hand. Most trees are compared
 * as short drawings, which makes a wrong result readable at once. Actions run through the reducer,
 * and where the view matters, the new state then goes to the view together with the same action.
 * The last cases compare two states to find the pane that has come or gone between them.
 */
import { describe, expect, it } from "vitest"
import { aGroup, aPanelState, aSplit, aTab } from "../fixtures/aPanelState.ts"
import { listGroupsBesidePrimary, panesBesidePrimary } from "./besidePrimary.ts"
import {
  findClosingSplit,
  findOpenedPane,
  hasSameShape,
  layoutWithClosingSplit
} from "./comparePanelStates.ts"
import { findSplitAtEdge } from "./findInLayout.ts"
import { primaryNode, type PanelLayoutNode } from "./PanelLayoutNode.ts"
import type { PanelState } from "./PanelState.ts"
import { findTopRightNodeId, reconcilePanelView, type PanelView } from "./PanelView.ts"
import { reducePanelState, type PanelAction } from "./reducePanelState.ts"

/** One letter a tab, "*" before the active one: "ab | c*d" are the groups, "P" is the primary. */
function draw(root: PanelLayoutNode): string {
  // Ids of splits and groups and the ratios are not drawn, so a drawing cannot tell when these are
  // wrong.
  if (root.kind === "primary") return "P"
  if (root.kind === "group") {
    return root.tabIds.map((id) => (id === root.activeTabId ? `*${id}` : id)).join("")
  }
  // "|" stands between panes side by side, "/" between panes one above the other.
  const line = root.direction === "horizontal" ? "|" : "/"
  return `(${draw(root.first)} ${line} ${draw(root.second)})`
}

/**
 * Drawn as (P | a*bc). The group's id is the string of its tabs, "abc".
 */
const beside = aSplit("horizontal", primaryNode, aGroup("abc", "b"))
/**
 * Drawn as (P | (*ab / *c)), with the groups "ab" and "c".
 */
const stacked = aSplit("horizontal", primaryNode, aSplit("vertical", aGroup("ab"), aGroup("c")))
/**
 * Used up when an action makes a new split; other actions carry them without effect.
 */
const ids = { splitId: "new split", groupId: "new group" }
/**
 * The same kind and instance as tab b of the fixtures, so opening it finds that tab.
 */
const noteB = { kind: "note", instanceId: "b", title: "B" }
const noteX = { kind: "note", instanceId: "x", title: "X" }
const openX = { type: "open", input: noteX, tabId: "x", ...ids } as const
/**
 * Were a second tab made instead of bringing b, "?" would turn up in the drawing.
 */
const openB = { type: "open", input: noteB, tabId: "?", ...ids } as const

describe("actions", () => {
  // Each row has a name, the tree before, the action and the drawing after it. Moving a to index 3
  // of a, b, c counts the place while a is still there: without a the index becomes 2, which gives
  // b, c, a. Dropping a to the left of its own group takes it out first and then wraps the rest,
  // so (P | a*bc) becomes (P | (*a | *bc)). Replacing c by the input of b closes c, its pane goes
  // too, and b gets the focus.
  it.each<readonly [string, PanelLayoutNode, PanelAction, string]>([
    ["closes the middle tab", beside, { type: "close-tab", tabId: "b" }, "(P | a*c)"],
    [
      "closes the active last tab",
      aSplit("horizontal", primaryNode, aGroup("abc", "c")),
      { type: "close-tab", tabId: "c" },
      "(P | a*b)"
    ],
    ["closes a pane with its tab", stacked, { type: "close-tab", tabId: "c" }, "(P | *ab)"],
    [
      "closes the last pane",
      aSplit("vertical", aGroup("a"), primaryNode),
      { type: "close-tab", tabId: "a" },
      "P"
    ],
    [
      "opens at the end of a group",
      stacked,
      { ...openX, placement: { kind: "group", groupId: "ab" } },
      "(P | (ab*x / *c))"
    ],
    [
      "opens quietly",
      stacked,
      { ...openX, placement: { kind: "group", groupId: "ab" }, options: { focus: false } },
      "(P | (*abx / *c))"
    ],
    [
      "opens above the primary",
      beside,
      { ...openX, placement: { kind: "split", edge: "top" } },
      "((*x / P) | a*bc)"
    ],
    [
      "brings the tab that is open already",
      stacked,
      { ...openB, placement: { kind: "group", groupId: "c" } },
      "(P | (*a / c*b))"
    ],
    [
      "moves a tab along its strip",
      beside,
      { type: "move-tab", tabId: "a", targetGroupId: "abc", targetIndex: 3 },
      "(P | bc*a)"
    ],
    [
      "moves the only tab of a group",
      stacked,
      { type: "move-tab", tabId: "c", targetGroupId: "ab", targetIndex: 1 },
      "(P | a*cb)"
    ],
    [
      "drops a tab beside its own group",
      beside,
      { type: "drop-tab", tabId: "a", targetNodeId: "abc", zone: "left", ...ids },
      "(P | (*a | *bc))"
    ],
    [
      "drops a tab into a group",
      stacked,
      { type: "drop-tab", tabId: "a", targetNodeId: "c", zone: "center", ...ids },
      "(P | (*b / c*a))"
    ],
    [
      "shows another input in the same place",
      beside,
      { type: "replace", tabId: "b", input: noteX },
      "(P | a*bc)"
    ],
    [
      "goes to the input that another tab shows",
      stacked,
      { type: "replace", tabId: "c", input: noteB },
      "(P | a*b)"
    ]
  ])("%s", (_, root, action, after) => {
    expect(draw(reducePanelState(aPanelState(root), action).root)).toBe(after)
  })

  // Actions that change nothing. Index 1 counts as a's own place, because "before the tab at 1" is
  // where a stands already.
  it.each<readonly [string, PanelAction]>([
    ["the focused tab", { type: "focus", tabId: "b" }],
    ["a tab that has gone", { type: "focus", tabId: "gone" }],
    ["its own place", { type: "move-tab", tabId: "a", targetGroupId: "abc", targetIndex: 0 }],
    ["the place after it", { type: "move-tab", tabId: "a", targetGroupId: "abc", targetIndex: 1 }],
    [
      "the middle of the page",
      { type: "drop-tab", tabId: "a", targetNodeId: "primary", zone: "center", ...ids }
    ],
    ["the same ratio", { type: "resize-split", splitId: beside.id, ratio: 0.5 }],
    ["the same title", { type: "update-tab", tabId: "a", update: { title: "A" } }]
  ])("gives the same state for %s", (_, action) => {
    const state = aPanelState(beside)
    // The very same object is asked for, not an equal one, since identity is how callers see that
    // nothing has changed.
    expect(reducePanelState(state, action)).toBe(state)
  })

  it("keeps a group that holds only the dragged tab", () => {
    // The group is both source and target here. Taking its only tab out would remove the node
    // beside which the tab should land.
    const state = aPanelState(aSplit("horizontal", primaryNode, aGroup("a")))
    const drop = { type: "drop-tab", tabId: "a", targetNodeId: "a", zone: "left", ...ids } as const
    expect(reducePanelState(state, drop)).toBe(state)
  })

  it("keeps panes that do not change and forgets the status of a replaced tab", () => {
    const state = aPanelState(stacked)
    // Puts a status on the record of tab a, which the replacement must not carry over.
    const loading = reducePanelState(state, {
      type: "update-tab",
      tabId: "a",
      update: { isLoading: true }
    })
    const next = reducePanelState(loading, { type: "replace", tabId: "a", input: noteX })
    // The id stays while the rest of the record comes from the new input, so isLoading is gone.
    expect(next.tabs.get("a")).toEqual({ id: "a", ...noteX })
    // Group "c" has to be the same object as before, as the action did not concern it.
    expect(stacked.second.kind === "split" && stacked.second.second).toBe(
      next.root.kind === "split" && next.root.second.kind === "split" && next.root.second.second
    )
  })
})

describe("the view after an action", () => {
  // Maximises the upper group of `stacked`; tab c stands in the other one.
  const maximized: PanelView = { kind: "maximized", groupId: "ab" }
  const hidden: PanelView = { kind: "primary-only" }
  const toC = { type: "focus", tabId: "c" } as const
  // Each row has a name, the view before, the action and the kind of view expected after it.
  it.each<readonly [string, PanelView, PanelAction, PanelView["kind"]]>([
    ["leaves the maximised group for another", maximized, toC, "layout"],
    [
      "stays in the group that has the focus",
      maximized,
      { type: "focus", tabId: "b" },
      "maximized"
    ],
    ["stays while another tab closes", maximized, { type: "close-tab", tabId: "c" }, "maximized"],
    ["shows hidden panels", hidden, toC, "layout"],
    [
      "keeps them hidden when a tab closes",
      hidden,
      { type: "close-tab", tabId: "c" },
      "primary-only"
    ],
    [
      "keeps them hidden when a tab opens quietly",
      hidden,
      { ...openX, placement: { kind: "group", groupId: "c" }, options: { focus: false } },
      "primary-only"
    ]
  ])("%s", (_, view, action, after) => {
    // The view is reconciled with the state after the action, so that it can see which groups are
    // left and where the focus is.
    const next = reducePanelState(aPanelState(stacked), action)
    expect(reconcilePanelView(view, next, action).kind).toBe(after)
  })
})

describe("places", () => {
  // Drawn as ((P | a) | b): both groups lie to the right of the primary, at different depths.
  const nested = aSplit("horizontal", aSplit("horizontal", primaryNode, aGroup("a")), aGroup("b"))

  it("lists what stands beside the primary", () => {
    // Groups come in reading order, so a, the nearer one, is first.
    expect(listGroupsBesidePrimary(nested, "right").map(({ id }) => id)).toEqual(["a", "b"])
    // Panes come from the outer split inwards, so b is first here.
    expect(panesBesidePrimary(nested)).toEqual([
      { nodeId: "b", edge: "right" },
      { nodeId: "a", edge: "right" }
    ])
  })

  // In `stacked` the right side is split into "ab" above "c". With the panels hidden the page
  // itself is at the top right, and a maximised group takes that place whatever its position in
  // the tree.
  it.each<readonly [string, PanelView, string]>([
    ["the upper group", { kind: "layout" }, "ab"],
    ["the page itself", { kind: "primary-only" }, "primary"],
    ["the only group shown", { kind: "maximized", groupId: "c" }, "c"]
  ])("finds the top right pane: %s", (_, view, id) => {
    expect(findTopRightNodeId(stacked, view)).toBe(id)
  })

  it("finds the split between two panes, or only between neighbours", () => {
    const outer = { id: nested.id }
    // The primary lies deeper, inside the first side of the outer split, which is enough without
    // `direct`.
    expect(findSplitAtEdge(nested, "b", "primary", "right")).toMatchObject(outer)
    // The neighbour of b is the inner split and not the primary.
    expect(findSplitAtEdge(nested, "b", "primary", "right", { direct: true })).toBeNull()
    // b lies on the second side, while "left" asks for the first.
    expect(findSplitAtEdge(nested, "b", "primary", "left")).toBeNull()
  })
})

describe("panes that come and go", () => {
  const state = aPanelState(beside)
  // Runs the actions one after another, from the same starting state for each call.
  const after = (...actions: readonly PanelAction[]): PanelState =>
    actions.reduce(reducePanelState, state)
  // Drawn as ((P / *x) | a*bc): the new split wraps the primary alone.
  const opened = after({ ...openX, placement: { kind: "split", edge: "bottom" } })

  it("tells which pane one tab has opened", () => {
    expect(findOpenedPane(state, opened)).toEqual({ nodeId: "new group", edge: "bottom" })
    // x joins a group that was there before, so a tab has opened but no pane.
    expect(
      findOpenedPane(state, after({ ...openX, placement: { kind: "group", groupId: "abc" } }))
    ).toBeNull()
    // With y there are two new tabs, and no single one can be said to have brought the pane.
    const two = { ...opened, tabs: new Map(opened.tabs).set("y", aTab("y")) }
    expect(findOpenedPane(state, two)).toBeNull()
  })

  it("tells which split one tab has closed, and puts it back for its way out", () => {
    // Goes back from the opened state to the first one, which is the same as closing x.
    const closing = findClosingSplit(opened, state)!
    expect(closing).toMatchObject({ split: { id: "new split" }, side: "second" })
    // The primary survived the closing. The old split is put around it again with its id,
    // direction and ratio, which gives the opened shape back.
    expect(hasSameShape(layoutWithClosingSplit(state.root, closing), opened.root)).toBe(true)
    // Shows that the shapes do differ until the split is put back.
    expect(hasSameShape(state.root, opened.root)).toBe(false)
    // Closing a leaves b and c in the group, so the pane stays and no split closes.
    expect(findClosingSplit(state, after({ type: "close-tab", tabId: "a" }))).toBeNull()
  })
})
