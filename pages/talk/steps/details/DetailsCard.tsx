import type { ComponentProps } from "react"
import { cn } from "../../../base/design-system/index.ts"

/** The box in which a row shows what there is to see. Its text keeps the edge of the rows. */
export function DetailsCard({ className, ...divProps }: ComponentProps<"div">) {
  return (
    <div
      {...divProps}
      className={cn(
        "-mx-hang max-h-100 overflow-auto overscroll-contain rounded-card-md px-hang py-2.5 text-ui-sm text-default select-text wrap-anywhere",
        // Lies over coloured lines, which reach from edge to edge.
        "outline -outline-offset-1 outline-(--border-default)",
        className
      )}
    />
  )
}

/** What a program reads or writes: from left to right, with its line breaks. */
export function ProgramText({ className, ...preProps }: ComponentProps<"pre">) {
  return (
    <pre
      dir="ltr"
      {...preProps}
      className={cn("text-left text-code wrap-anywhere whitespace-pre-wrap", className)}
    />
  )
}
