/*
 * Lays out a page and holds the state that its parts share. The top bar reports its slot element
 * and the header whether it is in view, both through setters in the context; from these two the
 * root derives whether the header shows in the top bar.
 */
import { Children, useMemo, useState, type ComponentProps } from "react"
import { createSlotLists } from "../kit/slots.ts"
import type { VariantProps } from "../kit/tv.ts"
import { PageLayoutScrollContext, PageLayoutStaticContext } from "./PageLayoutContext.ts"
import { PageLayoutTopBar } from "./PageLayoutTopBar.tsx"
import { pageLayoutVariants } from "./pageLayoutVariants.ts"

export interface PageLayoutProps
  extends ComponentProps<"div">, VariantProps<typeof pageLayoutVariants> {
  readonly isLoading?: boolean | undefined
}

/** A full page: its top bar, which stays, and below it the header and the content, which scroll. */
export function PageLayoutRoot({
  variant,
  verticalAlign,
  isLoading = false,
  className,
  children,
  ...elementProps
}: PageLayoutProps) {
  const [topBarSlot, setTopBarSlot] = useState<HTMLElement | null>(null)
  const [isHeaderInView, setIsHeaderInView] = useState(true)
  const settings = useMemo(
    () => ({ variant, verticalAlign, isLoading, topBarSlot, setTopBarSlot, setIsHeaderInView }),
    [variant, verticalAlign, isLoading, topBarSlot]
  )
  // Without a top bar the slot stays null, so the header never counts as collapsed, however far it
  // has scrolled.
  const isHeaderCollapsedIntoTopBar = topBarSlot !== null && !isHeaderInView
  const scroll = useMemo(() => ({ isHeaderCollapsedIntoTopBar }), [isHeaderCollapsedIntoTopBar])
  // The top bar is taken out of the children, so it stands outside the scrolling viewport.
  const { topBar, main } = createSlotLists(children, { topBar: PageLayoutTopBar })
  const styles = pageLayoutVariants({ variant, verticalAlign })
  return (
    <PageLayoutStaticContext value={settings}>
      <PageLayoutScrollContext value={scroll}>
        <div {...elementProps} className={styles.base({ className })}>
          {Children.toArray(topBar)}
          <div className={styles.viewport()}>{Children.toArray(main)}</div>
        </div>
      </PageLayoutScrollContext>
    </PageLayoutStaticContext>
  )
}
