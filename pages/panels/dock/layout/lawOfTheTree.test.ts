/*
 * Drives the reducer with long runs of random actions and checks after each step that the state
 * keeps its rules. The view is reconciled along with it, and both must survive being stored and
 * read back. The actions come from a seeded generator, so a failing seed fails again in the same
 * way. Some actions aim at things that do not exist or pass numbers out of range, and these must
 * leave the state whole too.
 */
import { expect, it } from "vitest"
import { parseStoredPanelState, toStoredPanelState } from "../stored/StoredPanelState.ts"
import { countPrimaryNodes, findPanelGroup, listGroups } from "./findInLayout.ts"
import type { PanelLayoutNode } from "./PanelLayoutNode.ts"
import { createEmptyPanelState, type PanelState } from "./PanelState.ts"
import { layoutView, reconcilePanelView, type PanelView } from "./PanelView.ts"
import { reducePanelState, type PanelAction } from "./reducePanelState.ts"

const kinds = new Set(["note", "file"])

it.each([1, 2, 3, 4, 5, 6, 7, 8])(
  "holds after 600 random actions, in the stored form too: %i",
  (seed) => {
    const { pick, chance } = dice(seed)
    let state = createEmptyPanelState("session")
    let view: PanelView = layoutView
    for (let step = 0; step < 600; step++) {
      // Seed and step together make new ids that no earlier step has used.
      const action = randomAction(state, `${seed}.${step}`, pick, chance)
      const next = reducePanelState(state, action)
      view = reconcilePanelView(view, next, action)
      // Shown when a check fails: the action with the tree before and after it.
      const story = JSON.stringify({ action, before: state.root, after: next.root })
      // Comparing with an empty list makes a failure name the rules that were broken.
      expect(brokenRules(next), story).toEqual([])
      // An action that changes nothing says so by giving the same object.
      if (next !== state) expect(next, story).not.toEqual(state)
      expect(view.kind !== "maximized" || findPanelGroup(next.root, view.groupId)).toBeTruthy()
      // Goes through real JSON text, so that whatever JSON cannot hold would show up as a
      // difference.
      const stored: unknown = JSON.parse(JSON.stringify(toStoredPanelState(next, view, kinds)))
      expect(parseStoredPanelState(stored, "session", kinds), story).toEqual({ ...next, view })
      state = next
      const group = pick(listGroups(state.root))
      // None of the random actions hides or maximises panels, so the view is switched here by
      // hand. The next action may then remove the maximised group.
      if (group && chance(0.2)) {
        view = pick<PanelView>([
          { kind: "primary-only" },
          { kind: "maximized", groupId: group.id }
        ])!
      }
    }
  }
)

function brokenRules({ root, tabs, lastFocusedGroupId }: PanelState): readonly string[] {
  const groups = listGroups(root)
  // Keeps duplicates, so a tab that stands in two groups makes the list longer than its set.
  const placed = groups.flatMap((group) => group.tabIds)
  const ids = nodeIds(root)
  // A tab is equal to another when kind and instance match, whatever its id or title.
  const pairs = [...tabs.values()].map((tab) => `${tab.kind} ${tab.instanceId}`)
  const rules = {
    "one primary node": countPrimaryNodes(root) === 1,
    "an active tab in every group": groups.every((g) => g.tabIds.includes(g.activeTabId)),
    "each tab in one group, once": new Set(placed).size === placed.length,
    "no tab without a group or record":
      placed.length === tabs.size && placed.every((id) => tabs.get(id)?.id === id),
    "each id once": new Set(ids).size === ids.length,
    "a last focused group that exists":
      lastFocusedGroupId === null || findPanelGroup(root, lastFocusedGroupId) !== null,
    "no two equal tabs": new Set(pairs).size === pairs.length
  }
  return Object.entries(rules).flatMap(([rule, holds]) => (holds ? [] : [rule]))
}

function nodeIds(node: PanelLayoutNode): readonly string[] {
  return node.kind === "split"
    ? [node.id, ...nodeIds(node.first), ...nodeIds(node.second)]
    : [node.id]
}

/**
 * Gives undefined for an empty list.
 */
type Pick = <Item>(items: readonly Item[]) => Item | undefined

function randomAction(
  state: PanelState,
  fresh: string,
  pick: Pick,
  chance: (probability: number) => boolean
): PanelAction {
  // Now and then a target that has gone.
  const tabId = (chance(0.95) && pick([...state.tabs.keys()])) || "gone"
  // Also "gone" when there are no groups yet, as at the start.
  const groupId = (chance(0.95) && pick(listGroups(state.root))?.id) || "gone"
  const nodeId = pick([groupId, "primary"])!
  const edge = pick(["left", "right", "top", "bottom"] as const)!
  // Two kinds with eight instances make just 16 different inputs, so opening often meets a tab
  // that is open already.
  const input = {
    kind: pick(["note", "file"])!,
    instanceId: pick(["1", "2", "3", "4", "5", "6", "7", "8"])!,
    title: fresh,
    ...(chance(0.5) && { input: pick([null, { line: 3 }]) })
  }
  const options = { focus: chance(0.7) }
  const created = { groupId: `group ${fresh}`, splitId: `split ${fresh}` }
  const placement = chance(0.5)
    ? ({ kind: "group", groupId } as const)
    : ({ kind: "split", edge, targetNodeId: nodeId } as const)
  // -1 and 99 lie outside any strip this short and test the clamping of the index.
  const targetIndex = pick([-1, 0, 1, 2, 3, 99])!
  // Opening stands here twice, for two chances in nine, so that the layout grows against the
  // closing. Every entry is built before one is picked, so the dice are rolled for all of them.
  return pick<PanelAction>([
    { type: "open", input, placement, options, tabId: `tab ${fresh}`, ...created },
    { type: "open", input, placement, options, tabId: `tab ${fresh}`, ...created },
    { type: "focus", tabId },
    { type: "close-tab", tabId },
    { type: "move-tab", tabId, targetGroupId: groupId, targetIndex, options },
    { type: "drop-tab", tabId, targetNodeId: nodeId, zone: pick([edge, "center"])!, ...created },
    {
      type: "resize-split",
      splitId: parentId(state.root) ?? "gone",
      ratio: pick([0, 0.3, 2, NaN])!
    },
    { type: "update-tab", tabId, update: pick([{ title: "new" }, { preview: undefined }, {}])! },
    { type: "replace", tabId, input }
  ])!
}

/**
 * Follows the first sides down to the last split there; null when the root is no split.
 */
function parentId(root: PanelLayoutNode): string | null {
  return root.kind === "split" ? (parentId(root.first) ?? root.id) : null
}

/** The same numbers for the same seed. */
function dice(seed: number): { pick: Pick; chance: (probability: number) => boolean } {
  // Shared by `pick` and `chance`, so the order of their calls decides what each one gets.
  let state = seed
  const roll = () => {
    state = (state + 0x6d2b79f5) | 0
    const mixed = Math.imul(state ^ (state >>> 15), state | 1)
    // Made unsigned and divided by 2 ** 32, the result is at least 0 and below 1, so an index made
    // from it stays inside the list.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  return {
    pick: (items) => items[Math.floor(roll() * items.length)],
    chance: (probability) => roll() < probability
  }
}
