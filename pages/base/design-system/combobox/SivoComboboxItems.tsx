/*
 * Draws the rows of a combobox's list: items, groups with headings, and rows for an empty or a
 * loading list. An item reads the selection from `ComboboxContext` to show its check, and hands
 * the same state to `selectItem` when it is picked. The other parts leave the combobox state alone
 * and wrap their command counterparts.
 */
import type { ComponentProps, ReactNode } from "react"
import {
  SivoCommandEmpty,
  SivoCommandGroup,
  SivoCommandItem,
  SivoCommandLoading
} from "../command/SivoCommand.tsx"
import { IconCheck } from "../icons/marks.tsx"
import { cn } from "../kit/cn.ts"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { getItemText } from "../text/getItemText.ts"
import { ComboboxContext, isSelected, selectItem } from "./comboboxState.ts"

export interface SivoComboboxItemProps {
  readonly value: string
  readonly disabled?: boolean | undefined
  /** Shows at the start while the item is chosen; null for items that show it in their own way. */
  readonly checkIcon?: ReactNode
  /** What the item is found by, where its children are not plain markup. */
  readonly keywords?: readonly string[] | undefined
  readonly className?: string | undefined
  readonly contentClassName?: string | undefined
  /** Comes after the combobox has taken the value. */
  readonly onSelect?: ((value: string) => void) | undefined
  readonly children?: ReactNode
}

/**
 * The default for `checkIcon` applies to undefined only, so null gets through and removes the
 * gutter.
 */
const checkMark = <IconCheck className="size-4" />

export function SivoComboboxItem({
  value,
  disabled = false,
  checkIcon = checkMark,
  keywords,
  className,
  contentClassName,
  onSelect,
  children
}: SivoComboboxItemProps) {
  const combobox = useRequiredContext(
    ComboboxContext,
    "SivoComboboxItem must be used within a Combobox"
  )
  // cmdk uses `aria-selected` for the highlighted row, so being chosen is told separately through
  // `aria-checked`.
  const isChosen = isSelected(combobox.selection, value)
  // The search text is the given keywords, else the text found in the children, else the value.
  // The gutter stays in place while the item is not chosen, so the texts keep their line.
  return (
    <SivoCommandItem
      value={value}
      keywords={[...(keywords ?? [getItemText(children) ?? value])]}
      disabled={disabled}
      aria-checked={isChosen}
      onSelect={() => {
        // A refused choice never reaches the caller's `onSelect`. Taking a choice back is not
        // refused: it calls `onSelect` with the item's value, though the selection becomes empty.
        if (selectItem(combobox, value)) onSelect?.(value)
      }}
      className={cn(className)}
      {...getDesignSystemInspectorAttrs("ComboboxItem")}
    >
      {checkIcon !== null && (
        <span data-slot="gutter" className="size-4 shrink-0">
          {isChosen && checkIcon}
        </span>
      )}
      <span className={cn("min-w-0 flex-1", contentClassName)}>{children}</span>
    </SivoCommandItem>
  )
}

export interface SivoComboboxGroupProps {
  readonly heading?: ReactNode
  readonly children?: ReactNode
}

export function SivoComboboxGroup({ heading, children }: SivoComboboxGroupProps) {
  return (
    <SivoCommandGroup heading={heading} {...getDesignSystemInspectorAttrs("ComboboxGroup")}>
      {children}
    </SivoCommandGroup>
  )
}

/**
 * `className` is merged with the padding; the other props come last and can replace the inspector
 * attributes.
 */
export function SivoComboboxEmpty({ className, ...emptyProps }: ComponentProps<"div">) {
  return (
    <SivoCommandEmpty
      className={cn("px-2 py-0.5", className)}
      {...getDesignSystemInspectorAttrs("ComboboxEmpty")}
      {...emptyProps}
    />
  )
}

/**
 * Without children the row shows the translated text of `SivoCommandLoading`.
 */
export function SivoComboboxLoading(props: ComponentProps<typeof SivoCommandLoading>) {
  return <SivoCommandLoading {...getDesignSystemInspectorAttrs("ComboboxLoading")} {...props} />
}
