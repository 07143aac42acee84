/*
 * Puts the look of this design system on the Radix switch and lets either of two prop names
 * disable it. The control texts are spread after the caller's remaining props, so they win where
 * both set the same one.
 */
import { Switch } from "radix-ui"
import type { ComponentProps } from "react"
import { useControlTexts } from "../field/controlTexts.ts"
import { cn } from "../kit/cn.ts"

export interface SivoSwitchProps extends ComponentProps<typeof Switch.Root> {
  readonly isDisabled?: boolean | undefined
}

/**
 * `isDisabled` falls back on `disabled` only when undefined: `disabled` true with `isDisabled`
 * false leaves the switch usable.
 */
export function SivoSwitch({
  disabled,
  isDisabled = disabled,
  className,
  ...switchProps
}: SivoSwitchProps) {
  const controlTexts = useControlTexts(switchProps)
  // In spacing units the thumb has 7.5 - 2 × 0.5 - 3.5 = 3 to travel, hence `translate-x-3`:
  // change a width and the shift must follow.
  return (
    <Switch.Root
      {...switchProps}
      {...controlTexts}
      disabled={isDisabled}
      className={cn(
        "flex h-4.5 w-7.5 shrink-0 items-center rounded-full bg-(--border-control) p-0.5",
        "transition-colors duration-base hover:bg-(--text-subtle) active:bg-(--text-muted)",
        "data-[state=checked]:bg-primary data-[state=checked]:hover:bg-primary-hover",
        "data-[state=checked]:active:bg-primary-pressed off:opacity-45",
        className
      )}
    >
      <Switch.Thumb
        className={cn(
          "size-3.5 rounded-full bg-card transition-[translate,background-color] duration-base",
          "data-[state=checked]:translate-x-3 data-[state=checked]:bg-(--text-inverted-default)",
          "rtl:data-[state=checked]:-translate-x-3"
        )}
      />
    </Switch.Root>
  )
}
