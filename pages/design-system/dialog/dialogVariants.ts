import { tv } from "../kit/tv.ts"

export const dialogVariants = tv({
  base: [
    "fixed inset-0 z-dialog m-auto flex max-h-[calc(100dvh-48px)] max-w-[calc(100vw-32px)] flex-col",
    "rounded-dialog bg-overlay text-ui-sm text-default ring-1 ring-darker shadow-dialog outline-none",
    "motion-safe:data-[state=open]:animate-settle motion-safe:data-[state=closed]:animate-fade-out",
    "[--settle-from:8px]"
  ],
  variants: {
    size: {
      /** A question or a short form. */
      sm: "w-105",
      /** A longer form, or a list to choose from. */
      md: "w-150",
      /** A place of its own, such as the settings. Its panels bring their own spacing. */
      lg: "h-150 w-215 overflow-hidden",
      /** A search field over its results, below the top of the window so that it never jumps. */
      palette: "mt-28 max-h-[calc(100dvh-160px)] w-160 overflow-hidden"
    }
  },
  compoundVariants: [
    { size: ["sm", "md"], class: "h-fit gap-4 overflow-y-auto px-5 py-4.5" },
    { size: "palette", class: "mb-auto h-fit" }
  ],
  defaultVariants: { size: "sm" }
})
