/*
 * Stacks rows in a padded column; a caller's classes are merged in.
 */
import type { ComponentProps } from "react"
import { cn } from "../../../../base/design-system/index.ts"

export function List({ className, ...elementProps }: ComponentProps<"div">) {
  return <div {...elementProps} className={cn("flex flex-col gap-0.5 p-1", className)} />
}
