/*
 * Turns the module renderers from the context into entries that a dock can show, one for each
 * panel of each module that supports the scope's kind. useModulePanels makes the scope of a code
 * session and leaves the work to useScopedModulePanels, whose callers may also choose how a panel
 * is drawn. Each entry's render function holds the renderer, panel id and scope, and gets the tab
 * from the dock.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"
import {
  codeSessionScope,
  modulePanelKind,
  type OskaModuleScope
} from "#shared/desktop/modules/index.ts"
import type { PanelContribution, RenderedPanelTab } from "../dock/PanelContribution.ts"
import { ModulePanelHost, type ModulePanelHostProps } from "./ModulePanelHost.tsx"
import type { ModuleRenderer } from "./ModuleRenderer.ts"
import { useModuleTranslator } from "./useModuleTranslator.ts"

/** One panel of one module, as a dock can show it. */
export interface ModulePanelEntry {
  readonly moduleId: string
  readonly panelId: string
  readonly allowMultiple: boolean
  readonly openCommandId?: string | undefined
  readonly contribution: PanelContribution
}

/** The page side of every module that the page has. */
export const ModuleRenderersContext = createContext<readonly ModuleRenderer[]>([])

/** The panels that a code session can show. Gives the dock's entries of all modules. */
export function useModulePanels(codeSessionId: string): readonly ModulePanelEntry[] {
  // The scope is an object and a dependency of the memo below, so a new one on each render would
  // rebuild all entries each time.
  const scope = useMemo(() => codeSessionScope(codeSessionId), [codeSessionId])
  return useScopedModulePanels(scope)
}

export function useScopedModulePanels(
  scope: OskaModuleScope,
  renderPanel: (host: ModulePanelHostProps) => ReactNode = renderCodeModulePanel
): readonly ModulePanelEntry[] {
  const renderers = useContext(ModuleRenderersContext)
  const translatorOf = useModuleTranslator()
  const { _tag: scopeKind } = scope
  return useMemo(
    () =>
      renderers
        .filter(({ module }) => module.scopes.includes(scopeKind))
        .flatMap((renderer) => {
          // These are the module's own definitions, with title and location. The renderer has a
          // second record under the same panel ids, from which ModulePanelHost takes the render
          // function.
          const { id: moduleId, panels } = renderer.module
          const t = translatorOf(renderer)
          return Object.entries(panels).map(([panelId, panel]): ModulePanelEntry => {
            const { title, location, allowMultiple, openCommandId } = panel
            const kind = modulePanelKind(moduleId, panelId)
            const contribution: PanelContribution = {
              kind,
              label: t(title),
              icon: <renderer.icon size={16} />,
              preferredEdge: location,
              restoreOn: "reload",
              // A panel that does not allow several tabs can be created only while no open tab has
              // its kind.
              canCreate: (openTabs) => allowMultiple || openTabs.every((tab) => tab.kind !== kind),
              ...(!panel.opensWithFeaturesOnly && {
                // A single panel uses its panel id as instance id, so it is the same instance each
                // time, while the others get a fresh UUID. Panels with opensWithFeaturesOnly have
                // no createTab at all.
                createTab: () => ({
                  instanceId: allowMultiple ? crypto.randomUUID() : panelId,
                  title: ""
                })
              }),
              render: (tab: RenderedPanelTab) => renderPanel({ renderer, panelId, scope, tab })
            }
            return { moduleId, panelId, allowMultiple, openCommandId, contribution }
          })
        }),
    [renderers, translatorOf, scope, scopeKind, renderPanel]
  )
}

/**
 * Stands outside the hook so that the default renderPanel keeps its identity and does not upset
 * the memo.
 */
function renderCodeModulePanel(host: ModulePanelHostProps): ReactNode {
  return <ModulePanelHost {...host} />
}
