import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"

/** The column of a page that has no header. */
export function PageContainer({ className, ...elementProps }: ComponentProps<"div">) {
  return <div {...elementProps} className={cn("mx-auto w-full max-w-256 px-10", className)} />
}
