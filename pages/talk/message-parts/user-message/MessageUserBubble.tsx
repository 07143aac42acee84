import type { ComponentProps } from "react"
import { cn } from "../../../base/design-system/index.ts"

/** Something short that the user said, at the user's side of the conversation. */
export function MessageUserBubble({ className, ...elementProps }: ComponentProps<"div">) {
  return (
    <div
      dir="auto"
      {...elementProps}
      className={cn(
        "flex w-fit max-w-full flex-col self-end rounded-card-md bg-muted px-4 py-2 text-read-sm wrap-anywhere",
        className
      )}
    />
  )
}
