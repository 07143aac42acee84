import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"

/** A breathing block in the place of something that loads. Its size and corners come from the caller. */
export function SivoSkeleton({ className, ...elementProps }: ComponentProps<"div">) {
  return (
    <div {...elementProps} className={cn("rounded-xs bg-state-pressed animate-pulse", className)} />
  )
}
