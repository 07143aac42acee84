import { RadioGroup } from "radix-ui"
import { createContext, useContext, type ComponentProps } from "react"
import { choiceMarkVariants } from "../choice/choiceVariants.ts"
import { ControlTextsContext, useControlTexts } from "../field/controlTexts.ts"
import { cn } from "../kit/cn.ts"

const IsInRadioGroupContext = createContext(false)

export interface SivoRadioGroupProps extends ComponentProps<typeof RadioGroup.Root> {
  readonly isDisabled?: boolean | undefined
}

/** Choices of which one holds. The arrow keys move the choice. */
export function SivoRadioGroup({
  disabled,
  isDisabled = disabled,
  className,
  children,
  ...groupProps
}: SivoRadioGroupProps) {
  const controlTexts = useControlTexts(groupProps)
  return (
    <RadioGroup.Root
      {...groupProps}
      {...controlTexts}
      disabled={isDisabled}
      className={cn("group/radios flex flex-col", className)}
    >
      <IsInRadioGroupContext value>
        {/* The texts around the group are the group's own, not those of each radio. */}
        <ControlTextsContext value={null}>{children}</ControlTextsContext>
      </IsInRadioGroupContext>
    </RadioGroup.Root>
  )
}

export interface SivoRadioProps extends Omit<ComponentProps<typeof RadioGroup.Item>, "value"> {
  readonly value?: string | undefined
  /** Outside a group: whether the mark is set. */
  readonly checked?: boolean | undefined
  readonly isDisabled?: boolean | undefined
}

/** One choice of a `SivoRadioGroup`. Outside a group it is no control, but marks what is selected. */
export function SivoRadio({
  value = "",
  checked = false,
  disabled,
  isDisabled = disabled,
  className,
  ...radioProps
}: SivoRadioProps) {
  const isInGroup = useContext(IsInRadioGroupContext)
  const controlTexts = useControlTexts(radioProps)
  const classes = choiceMarkVariants({ shape: "round", className })
  const dot = <span className="size-1.5 rounded-full bg-current" />
  if (!isInGroup) {
    return (
      <span aria-hidden data-state={checked ? "checked" : "unchecked"} className={classes}>
        {checked && dot}
      </span>
    )
  }
  return (
    <RadioGroup.Item
      {...radioProps}
      {...controlTexts}
      value={value}
      disabled={isDisabled}
      className={classes}
    >
      <RadioGroup.Indicator asChild>{dot}</RadioGroup.Indicator>
    </RadioGroup.Item>
  )
}
