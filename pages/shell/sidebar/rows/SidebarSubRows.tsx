import { useEffect, useRef, useState, type ReactNode } from "react"
import { cn, SivoSidebar } from "../../../base/design-system/index.ts"

export interface SidebarSubRowsMotionProps {
  readonly isOpen: boolean
  readonly children: ReactNode
}

/** Rows below a row grow out of it, and go back into it. */
export function SidebarSubRowsMotion({ isOpen, children }: SidebarSubRowsMotionProps) {
  const [isKept, setIsKept] = useState(isOpen)
  if (isOpen && !isKept) setIsKept(true)
  const box = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (isOpen || !box.current) return undefined
    let isReopened = false
    const ends = box.current.getAnimations().map(({ finished }) => finished)
    // A cancelled motion was one that another has replaced.
    void Promise.allSettled(ends).then(() => !isReopened && setIsKept(false))
    return () => {
      isReopened = true
    }
  }, [isOpen])
  if (!isKept) return null
  return (
    <div
      ref={box}
      inert={!isOpen}
      className={cn(
        "grid grid-cols-1 grid-rows-[1fr] motion-safe:transition-[grid-template-rows,opacity] motion-safe:duration-150",
        "starting:grid-rows-[0fr] starting:opacity-0",
        !isOpen && "grid-rows-[0fr] opacity-0"
      )}
    >
      <div className="-my-px min-h-0 overflow-y-clip py-px">{children}</div>
    </div>
  )
}

/** Joins a sub-row to the others. It stands inside the row's item. */
export function SidebarSubRowConnector({ isActive }: { readonly isActive: boolean }) {
  return (
    <span
      aria-hidden
      className="pointer-events-none absolute -inset-y-px start-3.25 z-1 flex w-px items-center bg-(--border-darker)"
    >
      {isActive && <SivoSidebar.MenuSubActiveIndicator className="inset-y-auto start-0 h-3/5" />}
    </span>
  )
}
