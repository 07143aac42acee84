import { tv } from "../kit/tv.ts"

/** The box of a checkbox and a radio. */
export const choiceMarkVariants = tv({
  base: [
    "grid size-4 shrink-0 place-items-center bg-card text-inverted-default transition-colors",
    "inset-ring inset-ring-control hover:inset-ring-subtle active:bg-muted off:opacity-45",
    "aria-invalid:inset-ring-[1.5px] aria-invalid:inset-ring-danger",
    "group-aria-invalid/radios:inset-ring-[1.5px] group-aria-invalid/radios:inset-ring-danger",
    "not-data-[state=unchecked]:bg-primary not-data-[state=unchecked]:inset-ring-0",
    "not-data-[state=unchecked]:hover:bg-primary-hover",
    "not-data-[state=unchecked]:active:bg-primary-pressed"
  ],
  variants: { shape: { square: "rounded-xs", round: "rounded-full" } }
})

/**
 * How a checkbox, radio or switch stands with its texts: the control beside the label, the
 * description below the label.
 */
export const choiceVariants = tv({
  base: "group/choice relative grid items-start py-0.75 select-none [&>button]:row-start-1",
  slots: {
    icon: "row-start-1 group-has-disabled/choice:opacity-45",
    label: "row-start-1 group-has-disabled/choice:opacity-45",
    description: "row-start-2 group-has-disabled/choice:opacity-45"
  },
  variants: {
    /** On which side of its texts the control stands, where text runs from left to right. */
    position: {
      left: {
        base: "w-fit grid-cols-[auto_auto_minmax(0,1fr)] [&>[role=checkbox],&>[role=radio]]:mt-px",
        icon: "col-start-2 ms-2",
        label: "col-start-3 ms-2",
        description: "col-start-3 ms-2"
      },
      right: {
        base: [
          "grid-cols-[auto_minmax(0,1fr)_auto]",
          "[&>button]:col-start-3 [&>button]:row-end-3 [&>button]:self-center"
        ],
        icon: "col-start-1 me-2",
        label: "col-start-2 me-6",
        description: "col-start-2 me-6"
      }
    }
  },
  defaultVariants: { position: "left" }
})
