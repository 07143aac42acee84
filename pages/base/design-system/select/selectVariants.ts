import { tv } from "../kit/tv.ts"
import { menuVariants } from "../menu/menuVariants.ts"

/** A field that opens a menu: the edge of an input, then the look of every menu. */
export const selectVariants = tv({
  extend: menuVariants,
  base: "min-w-(--radix-select-trigger-width)",
  slots: {
    trigger: [
      "flex w-full min-w-0 items-center justify-between gap-2 rounded-control bg-card",
      "text-start text-default inset-ring inset-ring-control transition-colors",
      "select-none hover:bg-card-subtle hover:inset-ring-subtle aria-expanded:inset-ring-subtle",
      "data-placeholder:text-placeholder off:opacity-45",
      "aria-invalid:inset-ring-[1.5px] aria-invalid:inset-ring-danger"
    ]
  },
  variants: {
    size: {
      lg: { trigger: "h-9 px-3 text-ui-md" },
      sm: { trigger: "h-7 px-2.25 text-ui-sm" },
      xs: { trigger: "h-6 px-2 text-ui-sm" }
    }
  },
  defaultVariants: { size: "sm" }
})
