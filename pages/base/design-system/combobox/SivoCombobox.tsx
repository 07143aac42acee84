/*
 * Keeps the open state of a combobox and hands it, with the caller's selection, to the parts
 * through `ComboboxContext`. The trigger opens the popover; the content puts a command list with a
 * search field into it. A picked item goes through `selectItem`, which looks at the open state,
 * the loading flag and the guard before it calls the caller's setter. The chosen value itself
 * stays with the caller.
 */
import { defaultFilter } from "cmdk"
import {
  useLayoutEffect,
  useRef,
  useState,
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode
} from "react"
import { SivoCommand, SivoCommandInput, SivoCommandList } from "../command/SivoCommand.tsx"
import { useControlTexts } from "../field/controlTexts.ts"
import { IconChevronDownSm } from "../icons/arrows.ts"
import { cn } from "../kit/cn.ts"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { SivoPopover, SivoPopoverContent, SivoPopoverTrigger } from "../popover/SivoPopover.tsx"
import { selectVariants } from "../select/selectVariants.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { ComboboxContext, type ComboboxSelection } from "./comboboxState.ts"

/**
 * `multiple` tells the two shapes apart, so a single text can't be paired with a setter for lists.
 * Leaving it out means a single value.
 */
type SelectedValue =
  | {
      readonly multiple?: false | undefined
      /** The empty text when nothing is chosen. */
      readonly value: string
      readonly onValueChange: (value: string) => void
    }
  | {
      readonly multiple: true
      readonly value: readonly string[]
      readonly onValueChange: (value: readonly string[]) => void
    }

export type SivoComboboxProps = SelectedValue & {
  /**
   * When given, it wins over the combobox's own state, so the caller has to follow `onOpenChange`
   * for the popover to open and close.
   */
  readonly open?: boolean | undefined
  readonly onOpenChange?: ((open: boolean) => void) | undefined
  /** Nothing can be chosen meanwhile: what shows was found for another search. */
  readonly isSearchLoading?: boolean | undefined
  readonly children?: ReactNode
}

/** A choice among many that is found by typing: a `SivoComboboxTrigger` and its content. */
export function SivoCombobox({
  open: givenOpen,
  onOpenChange,
  isSearchLoading = false,
  multiple = false,
  value,
  onValueChange,
  children
}: SivoComboboxProps) {
  const [ownOpen, setOwnOpen] = useState(false)
  const open = givenOpen ?? ownOpen
  // Own state is set even while `open` is given. It has no effect then, because line by line
  // `givenOpen` comes first and only undefined falls through to it.
  const setOpen = (isNowOpen: boolean) => {
    setOwnOpen(isNowOpen)
    onOpenChange?.(isNowOpen)
  }
  // A ref and not state: a second select event that arrives before the next render must already
  // see that the choice was made.
  const selectGuard = useRef(false)
  // A single choice sets the guard and closes the popover. The guard holds through the closing and
  // is lifted when `open` turns true again, before the browser paints.
  useLayoutEffect(() => {
    if (open) selectGuard.current = false
  }, [open])
  // Taking the props apart loses the tie between `multiple` and the types of the other two.
  // `SelectedValue` has already made callers keep it, so the cast only restores it.
  const selection = { multiple, value, setValue: onValueChange } as ComboboxSelection
  return (
    <ComboboxContext value={{ selection, open, setOpen, isSearchLoading, selectGuard }}>
      <SivoPopover open={open} onOpenChange={setOpen}>
        {children}
      </SivoPopover>
    </ComboboxContext>
  )
}

export interface SivoComboboxTriggerProps
  extends
    ComponentProps<typeof SivoPopoverTrigger>,
    Pick<VariantProps<typeof selectVariants>, "size"> {
  /** Stands there while there are no children: nothing is chosen. */
  readonly placeholder?: ReactNode
}

/** Shows what is chosen. It takes its name from the field around it, or from an `aria-label`. */
export function SivoComboboxTrigger({
  size,
  placeholder,
  className,
  children,
  onKeyDown,
  ...triggerProps
}: SivoComboboxTriggerProps) {
  const { setOpen } = useCombobox("SivoComboboxTrigger")
  const controlTexts = useControlTexts(triggerProps)
  // The caller's handler runs first and can keep the list closed with `preventDefault`.
  const openWithArrows = (event: KeyboardEvent<HTMLButtonElement>) => {
    onKeyDown?.(event)
    if (event.defaultPrevented || !["ArrowDown", "ArrowUp"].includes(event.key)) return
    // Otherwise the arrow key could scroll the page as well.
    event.preventDefault()
    setOpen(true)
  }
  // An empty text counts as no children, so the placeholder shows and `data-placeholder` is set
  // for it too.
  return (
    <SivoPopoverTrigger
      role="combobox"
      {...triggerProps}
      {...controlTexts}
      data-placeholder={children ? undefined : ""}
      onKeyDown={openWithArrows}
      className={selectVariants().trigger({ size, className })}
    >
      <span className="min-w-0 truncate">{children || placeholder}</span>
      <IconChevronDownSm aria-hidden size={14} />
    </SivoPopoverTrigger>
  )
}

export interface SivoComboboxContentProps extends ComponentProps<typeof SivoPopoverContent> {
  readonly searchPlaceholder?: string | undefined
  /** Finds the items for each search; without it those that are there are filtered. */
  readonly onSearchChange?: ((search: string) => void) | undefined
}

export function SivoComboboxContent({
  searchPlaceholder,
  onSearchChange,
  className,
  children,
  ...contentProps
}: SivoComboboxContentProps) {
  const { selection, setOpen } = useCombobox("SivoComboboxContent")
  const t = useUiTranslations("Ui.components.combobox")
  // One text serves as placeholder, name of the popover and name of the command list. An
  // `aria-label` from the caller replaces it on the popover alone.
  const label = searchPlaceholder ?? t("search")
  const leaveWithTab = (event: KeyboardEvent) => {
    if (event.key !== "Tab") return
    // Keeps the browser from moving the focus to the next control while the popover closes.
    event.preventDefault()
    setOpen(false)
  }
  // With `onSearchChange` the filter is off, because the caller's results need not contain the
  // typed letters. Several values have no single place to open at, so no `defaultValue` is passed
  // for them.
  return (
    <SivoPopoverContent
      aria-label={label}
      {...contentProps}
      className={cn(
        "flex w-(--radix-popper-anchor-width) min-w-62 flex-col overflow-hidden p-0",
        className
      )}
    >
      <SivoCommand
        label={label}
        // The list opens at what is chosen.
        {...(!selection.multiple && { defaultValue: selection.value })}
        shouldFilter={!onSearchChange}
        filter={filterByText}
        onKeyDown={leaveWithTab}
      >
        <SivoCommandInput
          placeholder={label}
          {...(onSearchChange && { onValueChange: onSearchChange })}
        />
        <SivoCommandList>{children}</SivoCommandList>
      </SivoCommand>
    </SivoPopoverContent>
  )
}

/** An item's value names it for the program; people search for what they read. */
function filterByText(_value: string, search: string, keywords: readonly string[] = []): number {
  // With the value "f2" and the keywords ["Investment"], a search for "inv" scores "Investment"
  // and finds the item, while "f2" does not.
  return defaultFilter(keywords.join(" "), search)
}

function useCombobox(part: string) {
  return useRequiredContext(ComboboxContext, `${part} must be used within a Combobox`)
}
