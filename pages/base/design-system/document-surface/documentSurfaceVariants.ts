import { tv } from "../kit/tv.ts"

/** A page that shows one document: a bar of tools, and below it a column with the content. */
export const documentSurfaceVariants = tv({
  slots: {
    toolbar: "flex h-12 shrink-0 items-center justify-between gap-2",
    column: "mx-auto w-full px-4 sm:px-10",
    content: "pt-6 pb-24 lg:pt-10"
  },
  variants: {
    width: {
      /** For reading: its text is as wide as the measure. */
      compact: { column: "max-w-[calc(var(--measure)+--spacing(20))]" },
      document: { column: "max-w-224" },
      root: { column: "max-w-256" }
    }
  },
  defaultVariants: { width: "document" }
})
