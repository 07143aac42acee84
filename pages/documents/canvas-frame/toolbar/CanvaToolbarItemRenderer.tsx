/*
 * Turns one toolbar item into a menu row, a button with its label or a button with only its icon.
 * The flags passed by the toolbar decide which, and the menu row is exported for other menus as
 * well.
 */
import type { ComponentProps } from "react"
import {
  cn,
  SivoButton,
  SivoButtonTooltip,
  SivoDropdownMenuItem,
  type IconComponent
} from "../../../base/design-system/index.ts"
import type { CanvaToolbarItem } from "./CanvaToolbarItem.ts"

export interface CanvaToolbarItemRendererProps {
  readonly item: CanvaToolbarItem
  /** Only its icon. */
  readonly isCompact?: boolean
  readonly isInOverflow?: boolean
}

/** An action of the bar, as a button or as a row of the menu at its end. */
export function CanvaToolbarItemRenderer({
  item,
  isCompact = false,
  isInOverflow = false
}: CanvaToolbarItemRendererProps) {
  const { id, icon, label, showLabel, isDisabled, onSelect } = item
  if (isInOverflow) {
    return (
      <CanvaToolbarMenuItem icon={icon} disabled={isDisabled} onSelect={onSelect}>
        {label}
      </CanvaToolbarMenuItem>
    )
  }
  // The toolbar reads data-item back from its probe to know which item a width belongs to, so both
  // kinds of button carry it.
  const button = { "data-item": id, variant: "ghost", size: "sm", icon, isDisabled } as const
  if (showLabel && !isCompact) {
    return (
      <SivoButton {...button} onClick={onSelect} className="shrink-0">
        {label}
      </SivoButton>
    )
  }
  // Without visible text the label has to name the button for assistive technology, and the
  // tooltip shows it to everyone else.
  return (
    <SivoButton {...button} mode="icon-only" aria-label={label} onClick={onSelect}>
      <SivoButtonTooltip>{label}</SivoButtonTooltip>
    </SivoButton>
  )
}

export interface CanvaToolbarMenuItemProps extends ComponentProps<typeof SivoDropdownMenuItem> {
  readonly icon: IconComponent
}

/**
 * className is taken out and set after the spread, so a caller's classes join the minimum width
 * instead of replacing it.
 */
export function CanvaToolbarMenuItem({ className, ...itemProps }: CanvaToolbarMenuItemProps) {
  return <SivoDropdownMenuItem {...itemProps} className={cn("min-w-40", className)} />
}
