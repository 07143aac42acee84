import { tv } from "../kit/tv.ts"

/**
 * A row of the sidebar, also for rows that are no `MenuButton`: the icon or mark in a gutter, then
 * the label, so that all labels keep one edge, then a detail.
 */
export const sidebarMenuVariants = tv({
  base: [
    "relative flex min-h-7 w-full focus-visible:z-1 items-center gap-1.5 rounded-control ps-1.5 pe-2",
    "text-start text-ui-sm text-default no-underline hover:bg-state-hover",
    "data-active:bg-state-selected data-active:shadow-control data-active:ring-1 data-active:ring-darker"
  ],
  slots: {
    // Over the line that joins rows below a row.
    gutter: "relative z-2 grid size-4 shrink-0 place-items-center text-muted",
    label: "min-w-0 flex-1 truncate group-data-[collapsed=icon]/sidebar:sr-only",
    detail: "shrink-0 text-ui-xs text-subtle group-data-[collapsed=icon]/sidebar:hidden",
    unreadDot: "block size-1.75 rounded-full bg-ribbon"
  },
  variants: {
    isActive: { true: "font-medium" },
    isUnread: { true: "font-strong" }
  }
})
