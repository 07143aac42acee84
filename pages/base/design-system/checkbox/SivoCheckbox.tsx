/*
 * Wraps the Radix checkbox in the design system's look and adds a third state for a list that is
 * selected in part. The mark holds both a tick and a dash, and the state that Radix writes on the
 * indicator hides one of them.
 */
import { Checkbox } from "radix-ui"
import type { ComponentProps } from "react"
import { choiceMarkVariants } from "../choice/choiceVariants.ts"
import { useControlTexts } from "../field/controlTexts.ts"

export interface SivoCheckboxProps extends ComponentProps<typeof Checkbox.Root> {
  readonly isDisabled?: boolean | undefined
  /** False on the checkbox of a whole list says that only some of it is selected. */
  readonly allSelected?: boolean | undefined
}

/**
 * `isDisabled` falls back to `disabled` when it is undefined, so an explicit false wins over
 * `disabled`. The dash needs `checked` to be true as well: with `allSelected` false an unchecked
 * box stays empty.
 */
export function SivoCheckbox({
  checked,
  allSelected = true,
  disabled,
  isDisabled = disabled,
  className,
  ...checkboxProps
}: SivoCheckboxProps) {
  // Spread after the caller's props, so these texts win where both set the same one.
  const controlTexts = useControlTexts(checkboxProps)
  return (
    <Checkbox.Root
      {...checkboxProps}
      {...controlTexts}
      checked={checked === true && !allSelected ? "indeterminate" : checked}
      disabled={isDisabled}
      className={choiceMarkVariants({ shape: "square", className })}
    >
      <Checkbox.Indicator asChild>
        <svg viewBox="0 0 16 16" className="group/mark size-4 fill-none stroke-current stroke-2">
          <path
            d="M4.5 8.5 7.25 11.25 12.5 5.75"
            className="group-data-[state=indeterminate]/mark:hidden"
          />
          <path d="M4.5 8h7" className="group-data-[state=checked]/mark:hidden" />
        </svg>
      </Checkbox.Indicator>
    </Checkbox.Root>
  )
}
