import type { ComponentProps } from "react"
import { cn, tv } from "../../../../base/design-system/index.ts"

/** The card of what stands above the composer. */
export function ChatInputPanelContainer({ className, ...elementProps }: ComponentProps<"div">) {
  return (
    <div
      {...elementProps}
      className={cn(
        "overflow-clip rounded-card-md border border-darker bg-card shadow-menu",
        className
      )}
    />
  )
}

export function ChatInputPanelList({ className, ...elementProps }: ComponentProps<"div">) {
  return <div {...elementProps} className={cn("flex flex-col bg-card", className)} />
}

export interface SelectionLayoutDisplayProps extends ComponentProps<"div"> {
  readonly disabled?: boolean | undefined
  /** Keeps its full colour even where it cannot be chosen. */
  readonly active?: boolean | undefined
}

const rowVariants = tv({
  base: "flex min-h-10 w-full min-w-0 items-center justify-center gap-2 px-2 text-start text-ui-sm font-medium",
  variants: { isFaint: { true: "opacity-60" } }
})

/** A row of a panel: an icon, a label, and what stands at the end. */
export function SelectionLayoutDisplay({
  disabled = false,
  active = false,
  className,
  ...elementProps
}: SelectionLayoutDisplayProps) {
  return (
    <div {...elementProps} className={rowVariants({ isFaint: disabled && !active, className })} />
  )
}
