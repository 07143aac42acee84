/*
 * A `div` with the border, corners and shadow of a card; the caller's classes come last.
 */
import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"

export function SivoCard({ className, ...elementProps }: ComponentProps<"div">) {
  return (
    <div
      {...elementProps}
      className={cn(
        "rounded-card-md border border-default bg-default text-default shadow-xs",
        className
      )}
    />
  )
}
