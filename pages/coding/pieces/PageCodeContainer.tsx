import type { ComponentProps } from "react"
import { cn, PageContainer } from "../../base/design-system/index.ts"

/** The column of a page of the code surface. */
export function PageCodeContainer({ className, ...containerProps }: ComponentProps<"div">) {
  return <PageContainer {...containerProps} className={cn("flex flex-col py-8", className)} />
}
