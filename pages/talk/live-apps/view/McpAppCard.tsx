/*
 * Draws the frame of an app in an answer: a header with icon, name and one button, and the app
 * below. While the app is open beside the conversation its children are not rendered here, and the
 * header stays as the way to bring it back.
 */
import type { ReactNode } from "react"
import { IconSidebarRight, IconXmark, SivoButton } from "../../../base/design-system/index.ts"

export interface McpAppCardProps {
  readonly name: string
  readonly icon: ReactNode
  /**
   * `isBeside` is shown as text. The other two name the button, which has only an icon.
   */
  readonly labels: Readonly<Record<"isBeside" | "openBeside" | "showHere", string>>
  /** The app is open beside the conversation, and not here. */
  readonly isBeside: boolean
  /** Brings it there, or back. */
  readonly onMove: () => void
  /** The app itself. */
  readonly children: ReactNode
}

/** The place of an app in an answer. */
export function McpAppCard({ name, icon, labels, isBeside, onMove, children }: McpAppCardProps) {
  // Names what a press will do, not the present state.
  const label = isBeside ? labels.showHere : labels.openBeside
  return (
    <section
      aria-label={name}
      className="-mx-hang overflow-clip rounded-card-md bg-card shadow-card ring-1 ring-default"
    >
      <header className="flex h-9 items-center gap-2 ps-hang pe-2 text-ui-sm">
        {icon}
        <span className="min-w-0 flex-1 truncate font-medium">
          <bdi>{name}</bdi>
        </span>
        {isBeside && <span className="shrink-0 text-subtle">{labels.isBeside}</span>}
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={isBeside ? IconXmark : IconSidebarRight}
          aria-label={label}
          onClick={onMove}
        />
      </header>
      {!isBeside && children}
    </section>
  )
}
