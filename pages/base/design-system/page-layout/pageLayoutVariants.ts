import { tv } from "../kit/tv.ts"

/** The frame of a full page. Text keeps one edge from the title to the end of the content. */
export const pageLayoutVariants = tv({
  base: "flex min-h-0 flex-1 flex-col",
  slots: {
    // The place of the scroll bar is kept: no page moves aside when there is more of it.
    viewport:
      "flex min-h-0 flex-1 flex-col overflow-x-clip overflow-y-auto [scrollbar-gutter:stable]",
    header: "mx-auto w-full shrink-0 px-10 pt-8 pb-6",
    content: "mx-auto w-full flex-1 px-10 pb-16"
  },
  variants: {
    variant: {
      compact: { header: "max-w-212", content: "max-w-212" },
      default: { header: "max-w-256", content: "max-w-256" },
      full: {}
    },
    verticalAlign: {
      top: {},
      center: { content: "grid place-content-center" }
    }
  },
  defaultVariants: { variant: "default", verticalAlign: "top" }
})
