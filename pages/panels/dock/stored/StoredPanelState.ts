/*
 * Converts a dock's state into a plain record and back. Writing filters the tabs by kind and
 * prunes the layout to match. Reading trusts nothing in the record: it checks the tabs first, then
 * the layout against those tabs, then the tabs against the layout, and last the view and the
 * focused group against the final layout. Both ways keep one rule, that the layout names only tabs
 * that are in the result.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { makeTab } from "../layout/changeTabs.ts"
import { collectTabIds, countPrimaryNodes, findPanelGroup } from "../layout/findInLayout.ts"
import { primaryNode, type PanelLayoutNode } from "../layout/PanelLayoutNode.ts"
import type { PanelState, PanelTab, PanelTabInput } from "../layout/PanelState.ts"
import { layoutView, type PanelView } from "../layout/PanelView.ts"
import { parseLayout, withUniqueNodeIds } from "./parseLayout.ts"
import { pruneLayout } from "./pruneLayout.ts"

/** A record of another version is not read: its dock starts empty. */
const STORAGE_VERSION = 1

export interface StoredPanelState {
  readonly version: number
  readonly scopeId: string
  readonly view: PanelView
  readonly root: PanelLayoutNode
  readonly tabs: Readonly<Record<string, StoredPanelTab>>
  readonly lastFocusedGroupId: string | null
}

export interface StoredPanelTab extends PanelTabInput {
  readonly id: string
}

export interface RestoredPanelState extends PanelState {
  readonly view: PanelView
}

/** What is kept of a dock: the tabs of those kinds, and the layout without the others. */
export function toStoredPanelState(
  state: PanelState,
  view: PanelView,
  kinds: ReadonlySet<string>
): StoredPanelState {
  const tabs = [...state.tabs.values()].filter((tab) => kinds.has(tab.kind))
  // A layout that loses all its groups shrinks to the primary node; the fallback covers a null
  // from pruning, since a record needs a root.
  const root = pruneLayout(state.root, new Set(tabs.map((tab) => tab.id))) ?? primaryNode
  return {
    version: STORAGE_VERSION,
    scopeId: state.scopeId,
    view: parsePanelView(view, root),
    root,
    tabs: Object.fromEntries(tabs.map((tab) => [tab.id, makeTab(tab.id, tab)])),
    lastFocusedGroupId: groupIdIn(root, state.lastFocusedGroupId)
  }
}

/** Leaves out what is damaged. Gives null when the record is another dock's or has no sound layout. */
export function parseStoredPanelState(
  value: unknown,
  scopeId: string,
  knownKinds: ReadonlySet<string>,
  validateTab: (tab: PanelTab) => boolean = () => true
): RestoredPanelState | null {
  if (!isRecord(value) || value.version !== STORAGE_VERSION || value.scopeId !== scopeId)
    return null
  if (!isRecord(value.tabs)) return null
  // A damaged tab costs only itself, not the whole record.
  const stored = Object.entries(value.tabs).flatMap(([tabId, entry]) => {
    const tab = parseTab(tabId, entry, knownKinds)
    return tab && validateTab(tab) ? [tab] : []
  })
  const parsed = parseLayout(value.root, new Set(stored.map((tab) => tab.id)), new Set())
  // The dock needs the primary node exactly once. A layout with none or with two is refused as a
  // whole, not repaired.
  if (!parsed || countPrimaryNodes(parsed) !== 1) return null
  const placed = collectTabIds(parsed)
  // Unplaced tabs go before equal ones are compared. Otherwise a tab that stands in no group could
  // push out its twin that does.
  const tabs = withoutEqualTabs(stored.filter((tab) => placed.has(tab.id)))
  const kept = new Set(tabs.map((tab) => tab.id))
  // Dropping equal tabs can empty a group, so the layout is pruned again. Ids are made unique
  // before the view and the focus are checked, so a stored group id means the first group that had
  // it.
  const root = withUniqueNodeIds(pruneLayout(parsed, kept) ?? primaryNode)
  return {
    scopeId,
    view: parsePanelView(value.view, root),
    root,
    tabs: new Map(tabs.map((tab) => [tab.id, tab])),
    lastFocusedGroupId: groupIdIn(root, value.lastFocusedGroupId)
  }
}

export function parsePanelView(value: unknown, root: PanelLayoutNode): PanelView {
  // With the primary node alone there is no group to maximize and nothing to hide, so any stored
  // view gives way to the layout view.
  if (!isRecord(value) || root.kind === "primary") return layoutView
  if (value.kind === "primary-only") return { kind: "primary-only" }
  const groupId = value.kind === "maximized" ? groupIdIn(root, value.groupId) : null
  return groupId === null ? layoutView : { kind: "maximized", groupId }
}

export function parseTab(
  tabId: string,
  value: unknown,
  knownKinds: ReadonlySet<string>
): PanelTab | null {
  // The key and the id inside must agree, because the layout refers to tabs by that id. An entry
  // under "a" that calls itself "b" is dropped.
  if (!isRecord(value) || value.id !== tabId) return null
  const { kind, instanceId, title, input, preview } = value
  if (typeof kind !== "string" || !knownKinds.has(kind)) return null
  if (typeof instanceId !== "string" || typeof title !== "string") return null
  // A preview of the wrong type drops the tab, while the input passes unchecked; validateTab is
  // the place where a caller can judge it.
  if (preview !== undefined && typeof preview !== "boolean") return null
  return makeTab(tabId, {
    kind,
    instanceId,
    title,
    input,
    ...(preview !== undefined && { preview })
  })
}

/** At most one tab shows the same; the first one stays. */
function withoutEqualTabs(tabs: readonly PanelTab[]): readonly PanelTab[] {
  const met = new Set<string>()
  return tabs.filter(({ kind, instanceId }) => {
    // As JSON the two parts cannot run together: "a" with "bc" and "ab" with "c" stay different
    // pairs.
    const pair = JSON.stringify([kind, instanceId])
    if (met.has(pair)) return false
    met.add(pair)
    return true
  })
}

function groupIdIn(root: PanelLayoutNode, groupId: unknown): string | null {
  return typeof groupId === "string" && findPanelGroup(root, groupId) ? groupId : null
}
