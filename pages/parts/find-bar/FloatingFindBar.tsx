import { useLayoutEffect, useState } from "react"
import { FindBar, type FindBarProps } from "./FindBar.tsx"

/** Over what is searched, in the corner where the eye is least. The focus then goes back to where it was. */
export function FloatingFindBar(props: FindBarProps) {
  // Before the bar's own field takes it.
  const [opener] = useState(() => document.activeElement)
  useLayoutEffect(
    () => () => {
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    },
    [opener]
  )
  return (
    <div
      data-desktop-shell-unsearched
      className="fixed end-3 top-12 z-menu w-84 max-w-[calc(100vw-1.5rem)] rounded-card-md bg-overlay shadow-menu ring-1 ring-darker"
    >
      <FindBar {...props} />
    </div>
  )
}
