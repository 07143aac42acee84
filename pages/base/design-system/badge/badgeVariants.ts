/*
 * Holds the class names of a badge and of the parts inside it, as a function that returns one
 * class builder per slot. The colour changes the base slot alone; the icon and dot slots come out
 * the same for each colour.
 */
import { tv } from "../kit/tv.ts"

/**
 * A new key under color becomes a valid badge colour and also appears in the gallery, which lists
 * these keys.
 */
export const badgeVariants = tv({
  base: "inline-flex h-5 max-w-full shrink-0 items-center gap-1 rounded-xs px-1.75 text-ui-xs leading-[1] font-medium whitespace-nowrap",
  slots: {
    icon: "-ms-0.5 size-3.5 shrink-0",
    dot: "size-1.5 shrink-0"
  },
  variants: {
    color: {
      neutral: "bg-badge-gray text-basic-gray",
      gray: "bg-badge-gray text-basic-gray",
      red: "bg-badge-red text-basic-red",
      brown: "bg-badge-brown text-basic-brown",
      orange: "bg-badge-orange text-basic-orange",
      yellow: "bg-badge-yellow text-basic-yellow",
      olive: "bg-badge-olive text-basic-olive",
      green: "bg-badge-green text-basic-green",
      teal: "bg-badge-teal text-basic-teal",
      sky: "bg-badge-sky text-basic-sky",
      blue: "bg-badge-blue text-basic-blue",
      indigo: "bg-badge-indigo text-basic-indigo",
      lavender: "bg-badge-lavender text-basic-lavender",
      plum: "bg-badge-plum text-basic-plum",
      pink: "bg-badge-pink text-basic-pink"
    }
  },
  defaultVariants: { color: "neutral" }
})
