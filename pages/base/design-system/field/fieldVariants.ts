/*
 * Styles the parts of a field. SivoField picks the slot of a message by its tone, so the slots
 * error, success and helper must keep the names of the tones.
 */
import { tv } from "../kit/tv.ts"
import { typographyVariants } from "../text/typographyVariants.ts"

export const fieldVariants = tv({
  slots: {
    labelRow: "mb-2",
    label: typographyVariants({ className: "min-w-0", size: "sm", weight: "medium" }),
    helper: typographyVariants({ className: "pt-1", size: "xs", variant: "muted" }),
    success: typographyVariants({ className: "pt-1", size: "xs", variant: "success" }),
    error: typographyVariants({ className: "pt-1", size: "xs", variant: "destructive" })
  },
  variants: { isLabelHidden: { true: { labelRow: "sr-only" } } }
})
