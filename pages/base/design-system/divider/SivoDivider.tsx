/*
 * Draws a horizontal line from two stretching pseudo-elements, one before and one after the
 * children. Without children the halves meet as one line; a label between them pushes them apart.
 * The label marks its position in a data attribute, which the divider reads through `has-data-*`
 * to hide the half on that side.
 */
import type { ComponentProps } from "react"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import { tv } from "../kit/tv.ts"

const dividerVariants = tv({
  base: [
    "flex w-full items-center text-ui-sm text-subtle",
    "before:h-px before:flex-1 before:bg-(--border-default)",
    "after:h-px after:flex-1 after:bg-(--border-default)",
    "has-data-[position=start]:before:hidden has-data-[position=end]:after:hidden"
  ],
  slots: { label: "px-2.5 data-[position=start]:ps-0 data-[position=end]:pe-0" }
})
const styles = dividerVariants()

/** A line between two parts, with a `SivoDividerLabel` on it where it says something. */
export function SivoDivider({ className, children }: SivoPartProps) {
  // A separator hides the roles of its children from assistive technology, so the role is left out
  // when there is a label to read.
  return (
    <div role={children ? undefined : "separator"} className={styles.base({ className })}>
      {children}
    </div>
  )
}

export interface SivoDividerLabelProps extends ComponentProps<"span"> {
  readonly position?: "start" | "center" | "end" | undefined
}

export function SivoDividerLabel({
  className,
  position = "center",
  ...elementProps
}: SivoDividerLabelProps) {
  // `data-position` comes after the spread, so that a passed attribute cannot contradict
  // `position`.
  return <span {...elementProps} data-position={position} className={styles.label({ className })} />
}
