/*
 * Draws the page's body in the variant and vertical alignment that the root passes down by
 * context, so callers set them once.
 */
import type { ComponentProps } from "react"
import { usePageLayoutContext } from "./PageLayoutContext.ts"
import { pageLayoutVariants } from "./pageLayoutVariants.ts"

/** The body of a page. */
export function PageLayoutContent({ className, ...elementProps }: ComponentProps<"div">) {
  const { variant, verticalAlign } = usePageLayoutContext()
  return (
    <div
      {...elementProps}
      className={pageLayoutVariants({ variant, verticalAlign }).content({ className })}
    />
  )
}
