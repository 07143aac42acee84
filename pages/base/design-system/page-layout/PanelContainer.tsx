/*
 * Tells everything inside a side panel whether the panel fills the window. The container only
 * passes on what its caller says and draws no element of its own, and the hook reads it from
 * below.
 */
import { createContext, useMemo, type ReactNode } from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

export interface PanelResponsiveLayout {
  /** The panel fills the window. */
  readonly isFullscreen: boolean
}

const PanelResponsiveLayoutContext = createContext<PanelResponsiveLayout | null>(null)

export interface PanelContainerProps extends PanelResponsiveLayout {
  readonly children?: ReactNode
}

/** Stands around what a side panel shows. */
export function PanelContainer({ isFullscreen, children }: PanelContainerProps) {
  // Keeps the same object until the flag changes, so readers are not redrawn without need.
  const layout = useMemo(() => ({ isFullscreen }), [isFullscreen])
  return <PanelResponsiveLayoutContext value={layout}>{children}</PanelResponsiveLayoutContext>
}

export function usePanelResponsiveLayout(): PanelResponsiveLayout {
  return useRequiredContext(
    PanelResponsiveLayoutContext,
    "usePanelResponsiveLayout must be used within a PanelContainer."
  )
}
