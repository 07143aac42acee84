import type { ReactNode } from "react"
import type { PanelEdge } from "../layout/edges.ts"
import type { PanelTab, PanelTabInput } from "../layout/PanelState.ts"

/** What a feature says of one kind of tab. */
export interface PanelContribution {
  /** No other contribution of the dock has it. */
  readonly kind: string
  readonly label: string
  readonly icon: ReactNode
  /** A mark on the dock's button for the kind. */
  readonly badge?: PanelBadge | undefined
  /** False: it has a button in the dock only once people want one, or while it has a badge. */
  readonly isPinnedAtFirst?: boolean
  /** Where beside the page its first tab opens. */
  readonly preferredEdge: PanelEdge
  /** What brings its tabs back: also a reload, only another visit to the page, or nothing. */
  readonly restoreOn: "reload" | "navigation" | "never"
  /** Its tabs are of the moment: not listed to others and forgotten when they close. */
  readonly ephemeral?: boolean
  /** False: a closed tab is forgotten. */
  readonly canReopen?: boolean
  /** False: people cannot close its tabs. They hide the panels instead. */
  readonly canClose?: boolean
  readonly canCreate?: (openTabs: readonly PanelTab[]) => boolean
  /** For kinds that people can open from the dock. */
  readonly createTab?: () => Omit<PanelTabInput, "kind"> | null
  /** False: a tab that is open does not take this input. */
  readonly acceptsInput?: (input: unknown) => boolean
  readonly render: (tab: RenderedPanelTab) => ReactNode
  /** In place of the tab's title. */
  readonly renderTabTitle?: (tab: { readonly tabId: string }) => ReactNode
  /** Before the title, for a kind whose tabs have pictures of their own. */
  readonly renderTabIcon?: (tab: { readonly tabId: string }) => ReactNode
}

export interface RenderedPanelTab {
  readonly tabId: string
  readonly instanceId: string
  readonly input: unknown
  /** Whether the tab can be seen now. */
  readonly visible: boolean
}

export interface PanelBadge {
  readonly kind: "failure" | "waiting" | "running"
  /** What the mark means, in words. */
  readonly status: string
}

export type PanelRegistry = ReadonlyMap<string, PanelContribution>

export function buildContributionMap(contributions: readonly PanelContribution[]): PanelRegistry {
  const registry = new Map<string, PanelContribution>()
  for (const contribution of contributions) {
    const { kind } = contribution
    if (registry.has(kind)) throw new Error(`Duplicate panel contribution kind: ${kind}`)
    registry.set(kind, contribution)
  }
  return registry
}

/** Its own title, or else the name of its kind, which follows the person's language. */
export function getPanelTabTitle(
  { kind, title }: Pick<PanelTab, "kind" | "title">,
  registry: PanelRegistry
): string {
  return title || (registry.get(kind)?.label ?? "")
}

/** Whether a tab of the kind may come back after it was closed. */
export function isReopenable({ ephemeral, canReopen }: PanelContribution): boolean {
  return !ephemeral && canReopen !== false
}

/** Whether people may now open a tab of the kind from the dock. */
export function isOpenable(
  { createTab, canCreate }: PanelContribution,
  openTabs: readonly PanelTab[]
): boolean {
  return createTab !== undefined && canCreate?.(openTabs) !== false
}
