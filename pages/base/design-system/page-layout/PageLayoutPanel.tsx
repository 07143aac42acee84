/*
 * Shares one open flag between a page and the panel beside it. The state provider owns the flag,
 * which starts closed, and the hook reads it below; `PageLayoutPanelProvider` takes a value from a
 * caller that keeps the state itself.
 */
import { createContext, useMemo, useState, type ReactNode } from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

export interface PageLayoutPanel {
  readonly open: boolean
  readonly setOpen: (open: boolean) => void
}

const PageLayoutPanelContext = createContext<PageLayoutPanel | null>(null)

export const PageLayoutPanelProvider = PageLayoutPanelContext.Provider

/** Keeps whether the panel beside the page is open; what stands below reads and changes it. */
export function PageLayoutPanelStateProvider({ children }: { readonly children?: ReactNode }) {
  const [open, setOpen] = useState(false)
  // `setOpen` never changes, so only `open` has to renew the value.
  const panel = useMemo(() => ({ open, setOpen }), [open])
  return <PageLayoutPanelProvider value={panel}>{children}</PageLayoutPanelProvider>
}

export function usePageLayoutPanel(): PageLayoutPanel {
  return useRequiredContext(
    PageLayoutPanelContext,
    "usePageLayoutPanel must be used within a PageLayoutPanelStateProvider"
  )
}
