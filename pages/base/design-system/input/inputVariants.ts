import { tv } from "../kit/tv.ts"

// A single input has the edge and the size itself; several parts share those of their container.
const edge = "rounded-control bg-card inset-ring inset-ring-control hover:inset-ring-subtle"
const sizes = {
  lg: "h-9 px-3 text-ui-md",
  sm: "h-7 px-2.25 text-ui-sm",
  xs: "h-6 px-2 text-ui-sm"
}

export const inputVariants = tv({
  base: "w-full min-w-0 text-default off:opacity-45",
  variants: {
    size: sizes,
    variant: {
      default: [
        edge,
        "read-only:bg-card-subtle read-only:inset-ring-darker focus-visible:-outline-offset-1",
        "aria-invalid:inset-ring-[1.5px] aria-invalid:inset-ring-danger",
        "aria-invalid:outline-(--text-danger)"
      ],
      /** For a place that has an edge and a size of its own. */
      unstyled: "h-full bg-transparent px-0 text-[length:inherit] outline-none"
    },
    isMultiline: { true: "block h-auto resize-none py-1.75 leading-5" }
  },
  defaultVariants: { size: "sm", variant: "default" }
})

export const inputContainerVariants = tv({
  base: [
    edge,
    "flex w-full items-center gap-1.5 text-default",
    "outline-offset-[-1px] outline-(--border-focus) has-[input:focus-visible]:outline-2",
    "has-aria-invalid:inset-ring-[1.5px] has-aria-invalid:inset-ring-danger",
    "has-aria-invalid:outline-(--text-danger) has-[input:disabled]:opacity-45"
  ],
  slots: {
    leadIcon: "pointer-events-none size-4 shrink-0 text-muted",
    tailIcon: "pointer-events-none size-4 shrink-0 text-muted",
    tailButton: [
      "-me-1 h-5 min-w-5 shrink-0 rounded-xs text-muted [--button-icon:14px]",
      "hover:bg-state-hover hover:text-default active:bg-state-pressed focus-visible:outline-offset-0"
    ]
  },
  variants: {
    variant: {
      default: "",
      /** For bars, where a full edge would be too loud. */
      soft: "bg-state-hover inset-ring-transparent hover:bg-state-pressed hover:inset-ring-transparent"
    },
    size: sizes
  },
  defaultVariants: { variant: "default", size: "sm" }
})
