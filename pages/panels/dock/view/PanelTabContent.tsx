import { Suspense } from "react"
import { cn, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { usePanelContext, usePanelSnapshot } from "../dock/PanelContext.ts"
import { panelContentId } from "./panelContentId.ts"
import { PanelErrorBoundary } from "./PanelErrorBoundary.tsx"
import { PANEL_STRIP_PX } from "./PanelGroupFrame.tsx"
import { boxStyle, type PanelBox } from "./placePanels.ts"

export interface PanelTabContentProps {
  readonly tabId: string
  /** Null while the tab's group is not shown. */
  readonly box: PanelBox | null
  readonly isShown: boolean
}

const whole: PanelBox = { start: 0, top: 0, width: 1, height: 1 }

/**
 * What a tab shows, over the place of its group. It keeps its element for as long as the tab is open,
 * wherever the tab goes: a terminal would lose its screen, a page its scroll position.
 */
export function PanelTabContent({ tabId, box, isShown }: PanelTabContentProps) {
  const { store, registry } = usePanelContext()
  const tab = usePanelSnapshot(({ state }) => state.tabs.get(tabId))
  if (!tab) return null
  const { kind, instanceId, title, input } = tab
  const contribution = registry.get(kind)
  return (
    <div
      id={panelContentId(tabId)}
      data-panel-content={tabId}
      role="tabpanel"
      aria-label={title || contribution?.label}
      tabIndex={-1}
      style={boxStyle(box ?? whole, PANEL_STRIP_PX)}
      onFocus={() => store.focusTab(tabId)}
      className={cn(
        "absolute overflow-clip bg-default outline-none",
        // Keeps its size and its state, but is neither laid out nor painted.
        !isShown && "invisible [content-visibility:hidden]"
      )}
    >
      <PanelErrorBoundary>
        <Suspense fallback={<SivoLoaderCentered />}>
          {contribution?.render({ tabId, instanceId, input, visible: isShown })}
        </Suspense>
      </PanelErrorBoundary>
    </div>
  )
}
