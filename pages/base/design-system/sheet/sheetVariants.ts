/*
 * Styles of the sheet's panel, its scrolling body and the edge to pull. `side` sets three things
 * that must agree: where the panel is fixed, from where it slides in, and the handle on the
 * opposite edge, which faces the page.
 */
import { tv } from "../kit/tv.ts"

export const sheetVariants = tv({
  base: [
    "fixed inset-y-0 z-dialog w-(--sheet-width) max-w-[calc(100vw-48px)] bg-overlay text-ui-sm",
    "text-default ring-1 ring-darker shadow-dialog outline-none",
    "motion-safe:data-[state=open]:animate-slide-in motion-safe:data-[state=closed]:animate-fade-out"
  ],
  slots: {
    body: "flex h-full flex-col gap-4 overflow-y-auto px-5 py-4.5",
    /** The edge to pull. Its line shows once somebody reaches for it. */
    handle: [
      "absolute inset-y-0 w-2 cursor-col-resize touch-none outline-none",
      "after:absolute after:inset-y-0 after:w-0.5 after:transition-colors",
      "hover:after:bg-(--border-focus) focus-visible:after:bg-(--border-focus)"
    ]
  },
  variants: {
    side: {
      left: { base: "left-0 [--slide-from:-100%]", handle: "right-0 after:right-0" },
      right: { base: "right-0 [--slide-from:100%]", handle: "left-0 after:left-0" }
    }
  }
})
