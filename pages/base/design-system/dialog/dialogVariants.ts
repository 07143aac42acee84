import { tv } from "../kit/tv.ts"

const formBody = "isolate flex min-h-0 flex-col gap-4 overflow-y-auto rounded-[inherit] px-5 py-4.5"

export const dialogVariants = tv({
  base: [
    "fixed inset-0 z-dialog m-auto flex max-h-[calc(100dvh-48px)] max-w-[calc(100vw-32px)] flex-col",
    "rounded-dialog bg-overlay text-ui-sm text-default ring-1 ring-darker shadow-dialog outline-none",
    "motion-safe:data-[state=open]:animate-settle motion-safe:data-[state=closed]:animate-fade-out",
    "[--settle-from:8px]"
  ],
  slots: {
    /** What scrolls where the window is low. The close button stays beside it. */
    body: ""
  },
  variants: {
    size: {
      /** A question or a short form. */
      sm: { base: "h-fit w-105", body: formBody },
      /** A longer form, or a list to choose from. */
      md: { base: "h-fit w-150", body: formBody },
      /** A place of its own, such as the settings. Its panels bring their own spacing. */
      lg: { base: "h-150 w-215 overflow-hidden", body: "contents" },
      /** A search field over its results, below the top of the window so that it never jumps. */
      palette: {
        base: "mt-28 mb-auto h-fit max-h-[calc(100dvh-160px)] w-160 overflow-hidden",
        body: "contents"
      }
    }
  },
  defaultVariants: { size: "sm" }
})
