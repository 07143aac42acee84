import { tv } from "../kit/tv.ts"

/**
 * Texts and lines of a list keep one edge. What lights up under the pointer hangs outside it by
 * 10 px, and so does the ring of the focus: both are drawn by `before`.
 */
export const listItemVariants = tv({
  base: [
    "group/row relative isolate flex min-h-11 items-center gap-3 border-t border-transparent py-2.5",
    "text-ui-sm text-default outline-none",
    "before:absolute before:-inset-x-2.5 before:-top-px before:bottom-0 before:-z-1",
    "before:rounded-control",
    // The line below a row that lights up belongs to the next one, and would cross its corners.
    "[[data-clickable]:hover+&]:border-transparent"
  ],
  slots: {
    leading: [
      "flex size-4 shrink-0 items-center justify-center text-muted [&>svg]:size-4",
      "group-aria-disabled/row:opacity-45"
    ],
    content: "flex min-w-0 flex-1 group-aria-disabled/row:opacity-45",
    label: "max-w-full truncate font-medium",
    description: "max-w-full text-muted",
    trailing: "ms-auto flex shrink-0 items-center gap-1.5 text-subtle"
  },
  variants: {
    hasSeparator: { true: "not-first-of-type:border-default" },
    isClickable: {
      true: [
        "select-none hover:border-transparent hover:before:bg-state-hover",
        "active:before:bg-state-pressed focus-visible:before:outline-2",
        "focus-visible:before:outline-(--border-focus)"
      ]
    },
    isFramed: {
      true: {
        leading: "size-8 rounded-control bg-card inset-ring inset-ring-default"
      }
    },
    contentDirection: {
      row: { content: "gap-3" },
      column: { content: "flex-col" }
    },
    contentAlign: {
      start: { content: "items-start" },
      center: { content: "items-center" },
      end: { content: "items-end" }
    }
  }
})
