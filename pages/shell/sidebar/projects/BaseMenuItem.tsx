import type { MouseEvent, ReactNode } from "react"
import { SivoDropdownMenuItem } from "../../../base/design-system/index.ts"

export interface BaseMenuItemProps {
  /** With another one, the item comes in again. */
  readonly motionKey: string
  readonly onClick: (event: MouseEvent) => void
  readonly children: ReactNode
}

/** A menu item that rises into its place. */
export const BaseMenuItem = ({ motionKey, onClick, children }: BaseMenuItemProps) => (
  <SivoDropdownMenuItem onClick={onClick}>
    <span
      key={motionKey}
      className="inline-flex min-w-0 items-center gap-2 transition duration-base starting:translate-y-1.25 starting:opacity-0"
    >
      {children}
    </span>
  </SivoDropdownMenuItem>
)
