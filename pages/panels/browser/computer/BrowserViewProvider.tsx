import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"

/** A bot wants to show what its browser does. */
export interface BrowserViewRequest {
  readonly botId: string
}

interface BrowserViews {
  readonly request: BrowserViewRequest | null
  readonly show: (request: BrowserViewRequest) => void
  /** The view is there, or nobody wants it any more. */
  readonly settle: () => void
}

const BrowserViewContext = createContext<BrowserViews | null>(null)

export interface BrowserViewProviderProps {
  /** A view asks to be shown. */
  readonly onShow: (request: BrowserViewRequest) => void
  readonly children: ReactNode
}

export function BrowserViewProvider({ onShow, children }: BrowserViewProviderProps) {
  const [request, setRequest] = useState<BrowserViewRequest | null>(null)
  const show = useSivoStableCallback((request: BrowserViewRequest) => {
    setRequest(request)
    onShow(request)
  })
  const views = useMemo(() => ({ request, show, settle: () => setRequest(null) }), [request, show])
  return <BrowserViewContext value={views}>{children}</BrowserViewContext>
}

const ignore = (): void => {}

/** The bot's own request, while there is one. */
export function useBrowserViewRequest(botId: string): Pick<BrowserViews, "request" | "settle"> {
  const views = useContext(BrowserViewContext)
  const request = views?.request?.botId === botId ? views.request : null
  return { request, settle: views?.settle ?? ignore }
}

/** Gives what asks for a bot's view; null where nobody would show it. */
export function useShowBrowserView(): BrowserViews["show"] | null {
  return useContext(BrowserViewContext)?.show ?? null
}
