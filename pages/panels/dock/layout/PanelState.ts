import { primaryNode, type PanelLayoutNode } from "./PanelLayoutNode.ts"

/** What a feature gives to open a tab. At most one tab is open for a kind and an instance id. */
export interface PanelTabInput {
  readonly kind: string
  /** What the tab shows, in the feature's own terms. */
  readonly instanceId: string
  readonly title: string
  readonly input?: unknown
  /** The feature may show its next preview in this tab. */
  readonly preview?: boolean
}

export interface PanelTab extends PanelTabInput, PanelTabStatus {
  readonly id: string
}

/** What is true only while the tab is open: never stored, and forgotten with a closed tab. */
export interface PanelTabStatus {
  readonly iconUrl?: string
  readonly isLoading?: boolean
  readonly agentActivity?: string
  readonly openedInBackground?: boolean
  readonly url?: string
}

export interface PanelState {
  readonly scopeId: string
  readonly root: PanelLayoutNode
  readonly tabs: ReadonlyMap<string, PanelTab>
  /** The group that last received a tab or the focus. */
  readonly lastFocusedGroupId: string | null
}

export function createEmptyPanelState(scopeId: string): PanelState {
  return { scopeId, root: primaryNode, tabs: new Map(), lastFocusedGroupId: null }
}

export function findPanelTab(
  { tabs }: PanelState,
  kind: string,
  instanceId: string
): PanelTab | undefined {
  return [...tabs.values()].find((tab) => tab.kind === kind && tab.instanceId === instanceId)
}
