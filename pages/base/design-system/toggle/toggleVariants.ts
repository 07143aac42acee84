import { tv } from "../kit/tv.ts"

/** Like a ghost button that stays down. With an icon alone it is a square. */
export const toggleVariants = tv({
  base: [
    "inline-flex shrink-0 items-center justify-center gap-2 rounded-control font-medium",
    "[&>svg]:-mx-0.5 whitespace-nowrap text-muted transition-colors select-none",
    "hover:bg-state-hover hover:text-default active:bg-state-pressed",
    "data-[state=on]:bg-state-pressed data-[state=on]:text-default off:opacity-45"
  ],
  variants: {
    variant: {
      default: "",
      outline: "inset-ring inset-ring-darker hover:inset-ring-control"
    },
    size: {
      lg: "h-9 min-w-9 px-3 text-ui-md",
      sm: "h-7 min-w-7 px-2 text-ui-sm",
      xs: "h-6 min-w-6 px-1.5 text-ui-sm"
    }
  },
  defaultVariants: { variant: "default", size: "sm" }
})
