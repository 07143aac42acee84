/*
 * Renders a full-width button with a truncated title and a chevron that turns over while the tray
 * is closed.
 */
import type { ComponentProps } from "react"
import { cn, IconChevronDownSm } from "../../../base/design-system/index.ts"

/**
 * Caller props are spread after type and aria-expanded, so they can replace those, but not the
 * className.
 */
interface TrayHeaderProps extends ComponentProps<"button"> {
  readonly isOpen: boolean
  readonly title: string
}

/** The line that is always there. */
export const TrayHeader = ({ isOpen, title, ...button }: TrayHeaderProps) => (
  <button
    type="button"
    aria-expanded={isOpen}
    {...button}
    className="flex w-full items-center gap-2 px-hang py-2 text-start text-ui-sm font-medium"
  >
    <span className="min-w-0 flex-1 truncate">{title}</span>
    <IconChevronDownSm
      aria-hidden
      className={cn("size-4 shrink-0 text-muted", !isOpen && "rotate-180")}
    />
  </button>
)
