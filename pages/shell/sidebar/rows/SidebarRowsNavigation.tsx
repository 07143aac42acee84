import { Direction } from "radix-ui"
import { RovingFocus } from "radix-ui/internal"
import { useEffect, useRef, type ReactNode } from "react"
import { followDragAutoScroll } from "../sections/followDragAutoScroll.ts"

export interface SidebarRowsNavigationProps {
  readonly label: string
  readonly children: ReactNode
}

/** Stands around all `SidebarRow`s of a sidebar: one stop of the Tab key, with arrows inside. */
export function SidebarRowsNavigation({ label, children }: SidebarRowsNavigationProps) {
  const list = useRef<HTMLElement>(null)
  useEffect(() => followDragAutoScroll(list.current!), [])
  return (
    <RovingFocus.Root asChild orientation="vertical" dir={Direction.useDirection()}>
      {/* Tab stops here for a moment. With these margins all of it counts as seen, and nothing scrolls. */}
      <nav ref={list} aria-label={label} className="-mt-1 scroll-my-[100vh] outline-none">
        {children}
      </nav>
    </RovingFocus.Root>
  )
}
