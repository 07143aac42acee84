import { createContext, useMemo } from "react"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import type { pageLayoutVariants } from "./pageLayoutVariants.ts"

export interface PageLayoutSettings extends VariantProps<typeof pageLayoutVariants> {
  /** While it loads, the header's pieces show placeholders of their shape. */
  readonly isLoading: boolean
  /** Where the top bar shows the header that has scrolled away. */
  readonly topBarSlot: HTMLElement | null
  readonly setTopBarSlot: (element: HTMLElement | null) => void
  readonly setIsHeaderInView: (isInView: boolean) => void
}

export interface PageLayoutScroll {
  readonly isHeaderCollapsedIntoTopBar: boolean
}

/** The part of the window's title bar over the page. Without one, the top bar is a row of the page. */
export const PageTopBarPlaceContext = createContext<HTMLElement | null>(null)

/** Two contexts, so that scrolling redraws only what follows it. */
export const PageLayoutStaticContext = createContext<PageLayoutSettings | null>(null)
export const PageLayoutScrollContext = createContext<PageLayoutScroll | null>(null)

const message = "The parts of a page must be used within a PageLayout"

export function usePageLayoutContext(): PageLayoutSettings & PageLayoutScroll {
  const settings = useRequiredContext(PageLayoutStaticContext, message)
  const scroll = useRequiredContext(PageLayoutScrollContext, message)
  return useMemo(() => ({ ...settings, ...scroll }), [settings, scroll])
}

/** Whether a piece shows its placeholder: as it says itself, else while its page loads. */
export function useIsPageLayoutSkeleton(skeleton: boolean | undefined): boolean {
  const { isLoading } = useRequiredContext(PageLayoutStaticContext, message)
  return skeleton ?? isLoading
}
