/*
 * Finds a module's panel among the given entries and gets a tab for it, then answers with the ids
 * by which that tab can be addressed later. An entry without allowMultiple goes through
 * openOrFocusContribution; the others open a new tab from what their own createTab gives. A
 * missing entry or a tab that did not open gives null.
 */
import type { OskaModuleScope } from "#shared/desktop/modules/index.ts"
import type { PanelActions } from "../dock/createPanelActions.ts"
import type { ModulePanelEntry } from "../modules/modulePanels.tsx"
import type { ModulePanelInstance } from "../modules/ModuleRenderer.ts"

export interface ScopedPanelOpening {
  readonly scope: OskaModuleScope
  readonly moduleId: string
  readonly panelId: string
  readonly focus?: boolean | undefined
  readonly modulePanels: readonly ModulePanelEntry[]
  readonly panelActions: Pick<PanelActions, "openOrFocusContribution" | "openTab">
}

/** Gives the tab that now shows the panel, or nothing when there is none. */
export function openScopedModulePanel({
  scope,
  moduleId,
  panelId,
  focus,
  modulePanels,
  panelActions
}: ScopedPanelOpening): ModulePanelInstance | null {
  const panel = modulePanels.find(
    (panel) => panel.moduleId === moduleId && panel.panelId === panelId
  )
  if (!panel) return null
  const { kind, createTab } = panel.contribution
  const options = focus === undefined ? {} : { focus }
  const opened = { moduleId, panelId, scope }
  if (!panel.allowMultiple) {
    const instanceId = panelActions.openOrFocusContribution(kind, options)
    return instanceId === null ? null : { ...opened, instanceId }
  }
  // The kind is spread last, so the contribution's kind wins over one that createTab put into its
  // input.
  const input = createTab?.()
  if (!input || !panelActions.openTab({ ...input, kind }, undefined, options)) return null
  return { ...opened, instanceId: input.instanceId }
}
