import { tv } from "../kit/tv.ts"

/**
 * The look of command lists. Icons hang in a gutter at the start of the rows; headings stand on the
 * edge of the texts beside them.
 */
export const commandVariants = tv({
  base: "flex min-h-0 flex-1 flex-col text-default outline-none",
  slots: {
    field: "flex shrink-0 items-center border-b border-default",
    fieldIcon: "shrink-0 text-muted",
    input: "min-w-0 flex-1 bg-transparent outline-none",
    list: "min-h-0 overflow-y-auto overscroll-contain outline-none",
    empty: "text-muted",
    loading: "flex items-center gap-2 text-muted",
    group: [
      "[&>[cmdk-group-heading]]:flex [&>[cmdk-group-heading]]:h-6 [&>[cmdk-group-heading]]:items-center",
      "[&>[cmdk-group-heading]]:text-ui-xs [&>[cmdk-group-heading]]:font-medium",
      "[&>[cmdk-group-heading]]:text-subtle"
    ],
    item: [
      "group/item flex items-center rounded-control text-ui-sm outline-none select-none",
      "aria-selected:bg-state-brand aria-selected:[--text-subtle:var(--text-muted)]",
      "aria-disabled:opacity-45"
    ],
    itemAsideIcon: [
      "size-4 shrink-0 text-muted",
      "group-aria-selected/item:[--icon-fill:var(--icon-accent)]"
    ]
  },
  variants: {
    size: {
      /** In a popover. */
      sm: {
        field: "h-9 gap-2 px-3 text-ui-sm",
        fieldIcon: "size-4",
        list: "max-h-75 scroll-py-1 p-1",
        empty: "ps-8 pe-2 py-1.25 text-ui-sm",
        loading: "px-2 py-1.25 text-ui-sm",
        group: [
          "not-first:mt-1 [&>[cmdk-group-heading]]:ps-2",
          "has-[[cmdk-item]>:is([data-icon],[data-slot=gutter]):first-child]:[&>[cmdk-group-heading]]:ps-8"
        ],
        item: "min-h-7 gap-2 px-2 py-1.25"
      },
      /** In a dialog of its own. */
      lg: {
        field: "h-13 gap-3 ps-4.75 pe-4.5 text-read-md",
        fieldIcon: "size-4.5",
        list: "scroll-py-2 px-2 pb-2",
        empty: "px-9.5 pt-3 pb-1 text-ui-sm",
        loading: "px-9.5 pt-3 pb-1 text-ui-sm",
        group: "mt-2 [&>[cmdk-group-heading]]:ps-9.5",
        item: "min-h-8.5 gap-2.5 ps-3 pe-2.5 py-1"
      }
    }
  },
  defaultVariants: { size: "sm" }
})
