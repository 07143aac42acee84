/*
 * Finds the one tab that shows an instance by filtering the open tabs against the snapshots, and
 * says so when none or several match.
 */
import type { PanelActions } from "../dock/createPanelActions.ts"
import type { PanelTab } from "../layout/PanelState.ts"

export type PanelTabLookup =
  | { readonly status: "ok"; readonly tab: PanelTab }
  | { readonly status: "not_found" }
  | { readonly status: "ambiguous" }

/** The open tab of an instance. Tabs of ephemeral kinds are never found. */
export function lookupPanelTab(
  actions: Pick<PanelActions, "getTabs" | "getSnapshots" | "isTabClosing">,
  instanceId: string,
  kind?: string,
  { includeClosing = false }: { readonly includeClosing?: boolean } = {}
): PanelTabLookup {
  // A tab counts only if its kind and instance also occur in the snapshots.
  const listed = new Set(actions.getSnapshots().tabs.map(pairOf))
  const [tab, ...others] = actions
    .getTabs()
    .filter(
      (tab) =>
        listed.has(pairOf(tab)) &&
        tab.instanceId === instanceId &&
        (kind === undefined || tab.kind === kind) &&
        (includeClosing || !actions.isTabClosing(tab.id))
    )
  if (!tab) return { status: "not_found" }
  // Without a kind, two kinds that share an instance id are ambiguous.
  return others.length > 0 ? { status: "ambiguous" } : { status: "ok", tab }
}

function pairOf({ kind, instanceId }: Pick<PanelTab, "kind" | "instanceId">): string {
  // The separator keeps "a" with "bc" apart from "ab" with "c".
  return `${kind}\0${instanceId}`
}
