/*
 * Draws one pressable row with an optional icon, second line, check mark and tail, and wraps it in
 * a tooltip if there is text for one. It keeps no state: whether it is selected, disabled or fixed
 * comes from the caller. One key handler, made for the whole module, serves the rows, so that they
 * take part in the walk by keyboard.
 */
import { Direction } from "radix-ui"
import type { ReactNode } from "react"
import {
  IconCheck,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger,
  tv
} from "../../../../base/design-system/index.ts"
import { makeKeyboardNavigationHandler } from "../keys/makeKeyboardNavigationHandler.ts"
import { walkKeys } from "../keys/walkKeys.ts"

export interface ChatInputLargeListItemProps {
  readonly icon?: ReactNode
  readonly name: string
  /**
   * Null, undefined and an empty string all leave the row with one line.
   */
  readonly description?: string | null | undefined
  readonly tooltip?: string | undefined
  readonly isCompact?: boolean | undefined
  /** Absent: choosing the item does something and leaves no mark. */
  readonly isSelected?: boolean | undefined
  /** Stands at the end of the row. */
  readonly tail?: ReactNode
  readonly isDisabled?: boolean | undefined
  /** It is as it is: nobody chooses it here. */
  readonly isFixed?: boolean | undefined
  readonly onSelect: () => void
}

/**
 * A fixed row is a disabled button too, so its variant puts the opacity back to 100 against the 45
 * of the base: it is no choice, but it is to be read like a live row.
 */
const itemVariants = tv({
  base: [
    "group/item flex w-full min-w-0 shrink-0 items-center gap-2.5 rounded-control px-2 text-start text-ui-sm text-default select-none",
    "outline-none hover:bg-state-hover focus:bg-state-hover focus-visible:bg-state-pressed off:opacity-45"
  ],
  variants: {
    isCompact: { true: "min-h-8 py-0.5", false: "min-h-11 py-1.5" },
    isFixed: { true: "off:opacity-100" }
  }
})

/** A row of the composer's lists. */
export function ChatInputLargeListItem({
  icon,
  name,
  description,
  tooltip,
  isCompact = false,
  isSelected,
  tail,
  isDisabled = false,
  isFixed = false,
  onSelect
}: ChatInputLargeListItemProps) {
  const isRightToLeft = Direction.useDirection() === "rtl"
  // With isSelected undefined React leaves out aria-pressed, and this is a plain button. False
  // keeps the attribute, and the row is announced as a toggle that is off.
  const row = (
    <button
      type="button"
      disabled={isDisabled || isFixed}
      aria-pressed={isSelected}
      onClick={onSelect}
      onKeyDown={onKeyDown}
      className={itemVariants({ isCompact, isFixed })}
    >
      {icon}
      <span className="min-w-0 flex-1">
        <span className="block truncate">{name}</span>
        {description && (
          <span className="block truncate text-ui-xs text-subtle">{description}</span>
        )}
      </span>
      {isSelected && <IconCheck aria-hidden size={16} className="shrink-0" />}
      {tail}
    </button>
  )
  if (!tooltip) return row
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>{row}</SivoTooltipTrigger>
      <SivoTooltipContent side={isRightToLeft ? "left" : "right"}>{tooltip}</SivoTooltipContent>
    </SivoTooltip>
  )
}

const onKeyDown = makeKeyboardNavigationHandler(walkKeys)
