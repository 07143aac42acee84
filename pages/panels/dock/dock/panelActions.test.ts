/*
 * Checks the dock's actions against a store built from fixtures: where tabs open and move, what
 * gets refused, and how closing goes. Each test makes its own dock, so no state passes between
 * them.
 */
import { expect, it } from "vitest"
import { aContribution, aDock } from "../fixtures/aDock.ts"
import { aGroup, aSplit } from "../fixtures/aPanelState.ts"
import { findTabGroup, listGroups } from "../layout/findInLayout.ts"
import { primaryNode } from "../layout/PanelLayoutNode.ts"
import { buildContributionMap } from "./PanelContribution.ts"

/**
 * The page stands beside two stacked groups: "abc" with the tabs a, b and c, and "d" with the
 * single tab d.
 */
const root = aSplit("horizontal", primaryNode, aSplit("vertical", aGroup("abc"), aGroup("d")))
const input = (instanceId: string) => ({ kind: "note", instanceId, title: instanceId })
const hidden = { kind: "primary-only" } as const

it("refuses two contributions of one kind", () => {
  const contributions = [aContribution("note"), aContribution("note")]
  expect(() => buildContributionMap(contributions)).toThrow(
    "Duplicate panel contribution kind: note"
  )
})

it("opens beside the page, in the group that had the focus last", () => {
  const { actions, store, opened } = aDock(root)
  expect(actions.openTab(input("x"))).toBe(true)
  expect(actions.openTab(input("a"))).toBe(true)
  expect(actions.openTab({ ...input("x"), kind: "unknown" })).toBe(false)
  expect(actions.openTab(input("y"), { kind: "group", groupId: "gone" })).toBe(false)
  const groups = listGroups(store.getSnapshot().state.root).map(({ tabIds }) => tabIds.length)
  // Tab x joined d, giving 2, and a was only focused, so its group stays at 3. For the same reason
  // only x is reported as opened.
  expect(groups).toEqual([3, 2])
  expect(opened).toEqual(["x"])
})

it("opens quietly while the panels are hidden, and shows them otherwise", () => {
  const { actions, store } = aDock(root, {}, hidden)
  actions.openTab(input("x"), undefined, { focus: false })
  // With a placement, an open tab skips the early return in openTab and goes through the store,
  // which must leave the view alone too.
  actions.openTab(input("a"), { kind: "group", groupId: "abc" }, { focus: false })
  expect(store.getSnapshot().view).toEqual(hidden)
  actions.openTab(input("a"))
  expect(store.getSnapshot().view).toEqual({ kind: "layout" })
})

it("updates a tab only with what its kind accepts", () => {
  const { actions, store } = aDock(root, { acceptsInput: (input) => input !== "bad" })
  expect(actions.updateTab("a", { input: "bad" })).toBe(false)
  expect(actions.updateTab("a", { title: "New" })).toBe(true)
  expect(actions.updateTab("gone", { title: "New" })).toBe(false)
  // Tab b shows that instance already, and two tabs may not share one.
  expect(actions.updateTab("a", { instanceId: "b" })).toBe(false)
  expect(store.getSnapshot().state.tabs.get("a")).toMatchObject({ title: "New" })
})

it("moves a tab where there is a place for it", () => {
  const { actions, store } = aDock(root)
  // Splitting a group with its only tab would just rebuild the same layout, so it is refused.
  expect(actions.moveTab("d", { kind: "split", edge: "left", targetNodeId: "d" })).toBe(false)
  expect(actions.moveTab("a", { kind: "group", groupId: "gone" })).toBe(false)
  expect(actions.moveTab("a", { kind: "group", groupId: "d", index: 0 })).toBe(true)
  expect(findTabGroup(store.getSnapshot().state.root, "a")?.tabIds).toEqual(["a", "d"])
  // Without a target node the split is made at the page's own content.
  expect(actions.moveTab("a", { kind: "split", edge: "top" })).toBe(true)
})

it("takes a tab as gone while its content still leaves", async () => {
  const { actions, internalActions, store } = aDock(root)
  // Keeps the content from leaving until the test resolves it, so the state halfway through a
  // close can be looked at.
  const leaving = Promise.withResolvers<void>()
  store.beforeClose("a", () => leaving.promise)
  const closed = actions.closeTabAndWait("a")
  // The close runs synchronously up to its first await, so the mark is already set here.
  expect(actions.isTabClosing("a")).toBe(true)
  expect(actions.updateTab("a", { title: "New" })).toBe(false)
  expect(actions.openTab(input("a"))).toBe(false)
  expect(actions.moveTab("a", { kind: "group", groupId: "d" })).toBe(false)
  // A second close answers at once; if it waited for the content, the test would hang here, as the
  // promise is resolved only below.
  expect(await actions.closeTabAndWait("a")).toBe(false)
  leaving.resolve()
  expect(await closed).toBe(true)
  expect(actions.getTabs().map(({ id }) => id)).toEqual(["b", "c", "d"])
  // Features close for reasons of their own; only what people close comes back.
  expect(internalActions.reopenClosedTab()).toBe(false)
})

it("closes a tab even when its content fails to leave", async () => {
  const { actions, store } = aDock(root)
  // The rejection is caught and reported, which settles the wait, so the close goes on without
  // using up the 5000 ms limit.
  store.beforeClose("a", () => Promise.reject(new Error("The host has gone")))
  expect(await actions.closeTabAndWait("a")).toBe(true)
})
