/*
 * Holds the classes for each part of an alert. The status changes only the background and the
 * colour of the icon; the texts look alike in all three.
 */
import { tv } from "../kit/tv.ts"

export const alertVariants = tv({
  base: "flex gap-2.5 rounded-card-md px-3.5 py-3 text-ui-md ring-1 ring-default",
  slots: {
    icon: "mt-0.5 size-4 shrink-0",
    text: "min-w-0 flex-1 wrap-anywhere",
    title: "font-medium text-default",
    body: "text-muted",
    actions: "mt-2.5 flex flex-wrap gap-1.5"
  },
  variants: {
    status: {
      info: { base: "bg-basic-blue-subtle", icon: "text-basic-blue" },
      warning: { base: "bg-basic-yellow-subtle", icon: "text-basic-yellow" },
      danger: { base: "bg-basic-red-subtle", icon: "text-basic-red" }
    }
  },
  defaultVariants: { status: "info" }
})
