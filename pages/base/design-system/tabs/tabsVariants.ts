import { tv } from "../kit/tv.ts"

/** The chosen one lies on its row like a slip of paper. */
const slip = "inset-0 rounded-control bg-state-selected ring-1 ring-darker shadow-control"

export const tabsVariants = tv({
  slots: {
    list: "relative isolate flex",
    trigger: [
      "relative inline-flex shrink-0 items-center gap-1.5 text-ui-sm font-medium whitespace-nowrap",
      "text-muted transition-colors select-none hover:text-default",
      "aria-checked:text-default aria-selected:text-default off:opacity-45"
    ],
    // Below the texts of the whole row, since it passes them on its way.
    indicator: "absolute -z-1"
  },
  variants: {
    variant: {
      line: {
        list: "gap-4 inset-shadow-[0_-1px_var(--border-default)]",
        trigger: "h-9",
        indicator: "inset-x-0 bottom-0 h-0.5 bg-(--text-brand)"
      },
      pill: {
        list: "gap-0.5",
        trigger: "h-7 rounded-control px-2.75 not-aria-selected:hover:bg-state-hover",
        indicator: slip
      },
      segmented: {
        list: "w-fit gap-0.5 rounded-[7px] bg-muted p-0.5 inset-ring inset-ring-default",
        trigger: "h-6 rounded-control px-2.5 focus-visible:outline-offset-1",
        indicator: slip
      }
    }
  },
  defaultVariants: { variant: "line" }
})
