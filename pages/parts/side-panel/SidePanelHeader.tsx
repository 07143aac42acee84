/*
 * Draws the top row of a side panel: an optional icon, the title, further buttons and the one that
 * closes. Closing is left to the owner.
 */
import type { ReactNode } from "react"
import { IconXmark, SivoButton } from "../../base/design-system/index.ts"

export interface SidePanelHeaderProps {
  readonly title: string
  readonly icon?: ReactNode
  readonly closeLabel: string
  readonly onClose: () => void
  /** Other buttons, before the one that closes. */
  readonly children?: ReactNode
}

export function SidePanelHeader({
  title,
  icon,
  closeLabel,
  onClose,
  children
}: SidePanelHeaderProps) {
  // The title alone gives way when room is short, and bdi keeps its writing direction from
  // disturbing its neighbours.
  return (
    <header className="flex h-10 shrink-0 items-center gap-2 ps-5 pe-2 text-ui-sm">
      {icon}
      <h2 className="min-w-0 flex-1 truncate font-medium">
        <bdi>{title}</bdi>
      </h2>
      {children}
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={IconXmark}
        aria-label={closeLabel}
        onClick={onClose}
      />
    </header>
  )
}
