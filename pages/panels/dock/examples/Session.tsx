/*
 * Puts together a sample page with a dock in its header and the panel layout below. Keybindings
 * lie outermost, then the dock provider with the given panels, then the menus. Bar and layout sit
 * under the same provider and so work on one dock.
 */
import type { ReactNode } from "react"
import { SivoTypographyH1, SivoTypographyP } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { PanelDock } from "../bar/PanelDock.tsx"
import type { PanelDockMenu } from "../bar/PanelDockMenu.ts"
import { PanelDockMenus } from "../bar/PanelDockMenus.tsx"
import { PrimaryMaximizeButton } from "../bar/PrimaryMaximizeButton.tsx"
import type { PanelContribution } from "../dock/PanelContribution.ts"
import { PanelDockProvider } from "../dock/PanelDockProvider.tsx"
import { PanelLayout } from "../view/PanelLayout.tsx"

export interface SessionProps {
  readonly panels: readonly PanelContribution[]
  readonly menus?: readonly PanelDockMenu[]
  /**
   * When left out, the provider gets null.
   */
  readonly storageKey?: string
  /**
   * Comes after the page's column but inside all providers, so it can use the dock's hooks.
   */
  readonly children?: ReactNode
}

/**
 * One shared array keeps the default the same object on every render.
 */
const noMenus: readonly PanelDockMenu[] = []

/** A page with a dock, as a coding session has one. */
export function Session({ panels, menus = noMenus, storageKey, children }: SessionProps) {
  // The header keeps its height and the layout takes the rest. `min-h-0` lets that part become
  // smaller than its content, so long text scrolls in its pane instead of stretching the column.
  return (
    <SivoKeybindingProvider>
      <PanelDockProvider contributions={panels} scopeId="session" storageKey={storageKey ?? null}>
        <PanelDockMenus menus={menus} openAddress={() => {}}>
          <div className="flex h-screen flex-col">
            <header className="flex h-titlebar shrink-0 items-center gap-2 border-b border-default px-4 [--panel-badge-ring:var(--bg-default)]">
              <SivoTypographyH1 size="sm" className="min-w-0 flex-1 truncate">
                Show the order cut-off
              </SivoTypographyH1>
              <PanelDock />
              <PrimaryMaximizeButton />
            </header>
            <div className="min-h-0 flex-1">
              <PanelLayout>
                <div className="overflow-auto p-12">
                  <SivoTypographyP>
                    The cut-off lives in two places today, and they disagree. I’ll move it into one
                    function and use that on both pages.
                  </SivoTypographyP>
                </div>
              </PanelLayout>
            </div>
          </div>
          {children}
        </PanelDockMenus>
      </PanelDockProvider>
    </SivoKeybindingProvider>
  )
}
