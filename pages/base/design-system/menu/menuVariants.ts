import { tv } from "../kit/tv.ts"

/**
 * The look of both kinds of menu. Icons and marks hang in a gutter of 16 px at the start, so that
 * all texts of a menu keep one edge; `inset` labels stand on it too.
 */
export const menuVariants = tv({
  base: [
    "group/menu z-menu max-h-(--radix-popper-available-height) min-w-62 max-w-90 overflow-y-auto",
    "bg-overlay p-1 text-ui-sm text-default ring-1 ring-darker shadow-menu outline-none select-none",
    "data-[state=open]:animate-settle data-[side=top]:[--settle-from:4px]"
  ],
  slots: {
    item: [
      "flex min-h-7 items-start gap-2 px-2 py-1.25 no-underline outline-none",
      "data-highlighted:bg-state-hover data-[state=open]:bg-state-hover off:opacity-45"
    ],
    /** For the icon or the mark. Rows without one keep its place once another row has one. */
    gutter: [
      "hidden h-4.5 w-4 shrink-0 items-center justify-center text-muted",
      "group-has-data-marked/menu:flex"
    ],
    icon: "size-4",
    /** The row's text with its shortcut, and icons that stand among its children. */
    label:
      "flex items-center gap-2 wrap-anywhere [:where(&>[data-icon])]:size-4 [:where(&>[data-icon])]:text-muted",
    description: "text-ui-xs text-subtle wrap-anywhere"
  },
  variants: {
    radius: {
      lg: { base: "rounded-card-md", item: "rounded-control" },
      xl: { base: "rounded-dialog", item: "rounded-[6px]" }
    },
    isDestructive: {
      true: { item: "text-danger data-highlighted:bg-state-danger", gutter: "text-danger" }
    }
  },
  defaultVariants: { radius: "lg" }
})

export const menuLabelClasses = "px-2 py-1.5 text-sm font-semibold wrap-anywhere"
export const menuLabelInsetClasses = "ps-8"
export const menuSeparatorClasses = "-mx-1 my-1 h-px bg-(--border-darker)"
// A shortcut reads from left to right everywhere, so its margin cannot follow its own direction.
export const menuShortcutClasses =
  "ml-auto tracking-widest text-subtle rtl:mr-auto rtl:ml-0 whitespace-nowrap"
