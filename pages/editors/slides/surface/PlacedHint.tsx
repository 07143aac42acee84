import type { ReactNode } from "react"
import type { IconComponent } from "../../../base/design-system/index.ts"

interface PlacedHintProps {
  readonly icon: IconComponent
  readonly children: ReactNode
}

/** A line above the slide that says what can be done now, or why not. */
export const PlacedHint = ({ icon: Icon, children }: PlacedHintProps) => (
  <p
    role="status"
    className="pointer-events-none absolute inset-x-0 top-2 z-10 mx-auto flex w-fit max-w-[95%] items-center gap-1.5 rounded-control bg-overlay px-2.5 py-1 text-ui-sm text-default ring-1 ring-darker shadow-card"
  >
    <Icon size={16} className="shrink-0 text-muted" />
    {children}
  </p>
)
