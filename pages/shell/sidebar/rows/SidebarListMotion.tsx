import { createContext, useContext, useEffect, useMemo, useState, type ReactNode } from "react"
import "./sidebarRows.css"

/** Tells whether the list was drawn before, with other rows. */
const IsListShownContext = createContext<() => boolean>(() => false)

export interface SidebarListMotionProps {
  /** Another one for each list: its first rows appear without motion. */
  readonly listKey: string
  readonly children: ReactNode
}

/** Lets rows fade in that join a list which is there already. */
export function SidebarListMotion({ listKey, children }: SidebarListMotionProps) {
  const [shownLists] = useState(() => new Set<string>())
  useEffect(() => {
    shownLists.add(listKey)
    return () => void shownLists.delete(listKey)
  }, [shownLists, listKey])
  const isShown = useMemo(() => () => shownLists.has(listKey), [shownLists, listKey])
  return <IsListShownContext value={isShown}>{children}</IsListShownContext>
}

/** For the element of a row that may fade in. */
export function useSidebarEnterFade() {
  const [isFading, setIsFading] = useState(useContext(IsListShownContext))
  if (!isFading) return {}
  return {
    className: "sidebar-row-enter",
    onAnimationEnd: (event: { readonly target: unknown; readonly currentTarget: unknown }) => {
      if (event.target === event.currentTarget) setIsFading(false)
    }
  }
}
