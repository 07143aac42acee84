import type { ComponentProps } from "react"
import { cn } from "../../../../base/design-system/index.ts"

/** A button within a text, where it looks like a link. */
export function TextButton({ className, ...props }: ComponentProps<"button">) {
  return (
    <button
      {...props}
      type="button"
      className={cn("rounded-xs text-brand underline underline-offset-3", className)}
    />
  )
}
