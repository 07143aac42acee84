import type { ComponentProps, ReactNode } from "react"
import { cn } from "../kit/cn.ts"
import { ButtonGroupContext, type ButtonGroup } from "./ButtonContext.ts"

export interface SivoButtonGroupProps extends ButtonGroup, ComponentProps<"div"> {}

/** Buttons side by side as one piece. They take its `variant` and `size` unless they have their own. */
export function SivoButtonGroup({
  variant,
  size,
  className,
  ...elementProps
}: SivoButtonGroupProps) {
  return (
    <ButtonGroupContext value={{ variant, size }}>
      <div
        role="group"
        {...elementProps}
        className={cn(
          "inline-flex *:not-first:-ms-px *:not-first:rounded-s-none *:not-last:rounded-e-none",
          className
        )}
      />
    </ButtonGroupContext>
  )
}

/** What stands inside a group without belonging to it, such as the panel that a button opens. */
export function SivoButtonGroupEmptyProvider({ children }: { readonly children?: ReactNode }) {
  return <ButtonGroupContext value={null}>{children}</ButtonGroupContext>
}
