import { useContext, type ComponentProps } from "react"
import { createPortal } from "react-dom"
import { cn } from "../kit/cn.ts"
import { PageTopBarPlaceContext, usePageLayoutContext } from "./PageLayoutContext.ts"

/**
 * Above a page, in the window's title bar where there is one: the way up, and what can be done. Once the
 * header has scrolled away, its actions stand here.
 */
export function PageLayoutTopBar({ className, children, ...elementProps }: ComponentProps<"div">) {
  const { setTopBarSlot, isHeaderCollapsedIntoTopBar } = usePageLayoutContext()
  const place = useContext(PageTopBarPlaceContext)
  const bar = (
    <div
      {...elementProps}
      className={cn(
        "flex items-center gap-2",
        place
          ? "min-w-0 flex-1"
          : "h-12 shrink-0 border-b border-transparent ps-4 pe-3 transition-colors",
        !place && isHeaderCollapsedIntoTopBar && "border-default",
        className
      )}
    >
      {children}
      <div ref={setTopBarSlot} className="order-1 flex min-w-0 flex-1 items-center gap-2" />
    </div>
  )
  return place ? createPortal(bar, place) : bar
}
