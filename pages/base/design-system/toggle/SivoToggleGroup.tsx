/*
 * Draws a row of choices on the toggle group of Radix, with one chosen at a time. The group holds
 * the value, its own or the caller's, and passes it down by context. Each item compares its own
 * value with that one and draws the indicator if they match. A press goes through the primitive to
 * `setValue`, and from there to the caller's `onValueChange`.
 */
import { ToggleGroup } from "radix-ui"
import { useControllableState } from "radix-ui/internal"
import { createContext, useMemo, useRef, type ComponentProps, type RefObject } from "react"
import { ControlTextsContext, useControlTexts } from "../field/controlTexts.ts"
import type { IndicatorOrigin } from "../indicator/indicatorOrigin.ts"
import { SivoInternalIndicator } from "../indicator/SivoInternalIndicator.tsx"
import { cn } from "../kit/cn.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { tabsVariants } from "../tabs/tabsVariants.ts"

/** A row of choices looks the same whether it changes the view, as tabs do, or a value. */
const styles = tabsVariants({ variant: "segmented" })

/**
 * Null outside a group, which lets an item notice that it stands alone. The ref is shared by all
 * items of a group, so the indicator of a newly chosen item gets the same one as the indicator
 * before it.
 */
export const ToggleGroupContext = createContext<{
  readonly value: string
  readonly lastOrigin: RefObject<IndicatorOrigin | null>
} | null>(null)

/**
 * These names mean something else on a div: its `defaultValue` may also be a number or a list, and
 * its `onChange` takes an event.
 */
export interface SivoToggleGroupProps extends Omit<
  ComponentProps<"div">,
  "defaultValue" | "dir" | "onChange"
> {
  readonly value?: string | undefined
  readonly defaultValue?: string | undefined
  readonly onValueChange?: ((value: string) => void) | undefined
  readonly isDisabled?: boolean | undefined
  /** "segmented" for a row of `SivoToggleGroupItem`, "separate" for a list of `SivoChip`. */
  readonly variant?: "segmented" | "separate" | undefined
}

/** A few choices side by side, of which one holds. */
export function SivoToggleGroup({
  value: givenValue,
  defaultValue = "",
  onValueChange,
  isDisabled = false,
  variant = "segmented",
  className,
  children,
  ...elementProps
}: SivoToggleGroupProps) {
  // With `value` given, the caller decides, and `setValue` only reports the wish. Without it the
  // group keeps the value itself, starting from "", which stands for no choice. Pressing cannot
  // lead back to that.
  const [value, setValue] = useControllableState({
    prop: givenValue,
    defaultProp: defaultValue,
    onChange: onValueChange
  })
  const lastOrigin = useRef<IndicatorOrigin>(null)
  // A new object only when the value changes, so other redraws of the group do not redraw the
  // items through the context.
  const context = useMemo(() => ({ value, lastOrigin }), [value])
  const controlTexts = useControlTexts(elementProps)
  // The control texts come after the element's props and win over them. The children see null in
  // that context, so they do not pick up what was set outside the group.
  return (
    <ToggleGroupContext value={context}>
      <ToggleGroup.Root
        type="single"
        {...elementProps}
        {...controlTexts}
        value={value}
        // The primitive takes the value away when the chosen one is pressed again.
        onValueChange={(chosen) => chosen && setValue(chosen)}
        disabled={isDisabled}
        className={
          variant === "segmented"
            ? styles.list({ className })
            : cn("flex flex-wrap gap-2", className)
        }
      >
        <ControlTextsContext value={null}>{children}</ControlTextsContext>
      </ToggleGroup.Root>
    </ToggleGroupContext>
  )
}

/**
 * The indicator follows the group's value and not the press: if a controlling caller keeps the old
 * value, it stays where it is.
 */
export function SivoToggleGroupItem({
  className,
  children,
  ...itemProps
}: ComponentProps<typeof ToggleGroup.Item>) {
  const { value, lastOrigin } = useRequiredContext(
    ToggleGroupContext,
    "ToggleGroupItem must be used within a ToggleGroup"
  )
  return (
    <ToggleGroup.Item {...itemProps} className={styles.trigger({ className })}>
      {itemProps.value === value && (
        <SivoInternalIndicator lastOrigin={lastOrigin} className={styles.indicator()} />
      )}
      {children}
    </ToggleGroup.Item>
  )
}
