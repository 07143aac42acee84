import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { usePageLayoutContext } from "./PageLayoutContext.ts"

/** The row above a page. Once the header has scrolled away, its title and actions stand here. */
export function PageLayoutTopBar({ className, children, ...elementProps }: ComponentProps<"div">) {
  const { setTopBarSlot, isHeaderCollapsedIntoTopBar } = usePageLayoutContext()
  return (
    <div
      {...elementProps}
      className={cn(
        "flex h-12 shrink-0 items-center gap-2 border-b border-transparent ps-4 pe-3 transition-colors",
        isHeaderCollapsedIntoTopBar && "border-default",
        className
      )}
    >
      {children}
      <div ref={setTopBarSlot} className="order-1 flex min-w-0 flex-1 items-center gap-2" />
    </div>
  )
}
