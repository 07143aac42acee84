import { tv } from "../kit/tv.ts"

/**
 * The look of everything that is pressed like a button. `--button-icon` carries the icon's size
 * from the button to the icons inside it.
 */
export const buttonVariants = tv({
  base: [
    "group/button inline-flex max-w-full shrink-0 items-center justify-center gap-1.5 rounded-control",
    "leading-[1] font-medium whitespace-nowrap no-underline transition-colors select-none",
    "off:pointer-events-none off:opacity-45 off:shadow-none off:inset-shadow-none"
  ],
  slots: { asideIcon: "size-(--button-icon) shrink-0" },
  variants: {
    size: {
      lg: "h-9 px-4 text-ui-md [--button-icon:16px]",
      sm: "h-7 px-2.75 text-ui-sm [--button-icon:16px]",
      xs: "h-6 px-2 text-ui-sm [--button-icon:14px]",
      "2xs": "h-5 gap-1 px-1.5 text-ui-xs [--button-icon:14px]"
    },
    variant: {
      primary:
        "bg-primary text-inverted-default inset-shadow-filled hover:bg-primary-hover active:bg-primary-pressed",
      danger:
        "bg-danger text-inverted-default inset-shadow-filled hover:bg-danger-hover active:bg-danger-pressed",
      secondary: [
        "bg-card text-default inset-ring inset-ring-darker shadow-control",
        "hover:bg-card-subtle hover:inset-ring-control",
        "active:bg-muted active:inset-ring-control active:shadow-none"
      ],
      soft: "bg-state-hover text-default hover:bg-state-pressed active:bg-state-pressed",
      dashed: [
        "border border-dashed border-control text-muted",
        "hover:bg-state-hover hover:text-default active:bg-state-pressed"
      ],
      ghost: [
        "text-muted hover:bg-state-hover hover:text-default",
        "active:bg-state-pressed active:text-default"
      ],
      "ghost-muted": [
        "text-subtle hover:bg-state-hover hover:text-default",
        "active:bg-state-pressed active:text-default"
      ],
      "ghost-informative": "text-brand hover:bg-state-brand active:bg-state-brand",
      none: "h-auto px-0"
    },
    mode: { "icon-only": "aspect-square px-0" },
    shape: { pill: "rounded-full" },
    /** For buttons on `bg-inverted`. */
    inverted: {
      true: [
        "bg-transparent text-inverted-default inset-ring-0 shadow-none",
        "hover:bg-state-inverted hover:text-inverted-default",
        "active:bg-state-inverted active:text-inverted-default"
      ]
    }
  },
  compoundVariants: [
    {
      variant: ["ghost", "ghost-muted", "soft"],
      class: [
        "aria-pressed:bg-state-pressed aria-pressed:text-default",
        "aria-expanded:bg-state-pressed aria-expanded:text-default"
      ]
    }
  ],
  defaultVariants: { size: "sm", variant: "primary" }
})
