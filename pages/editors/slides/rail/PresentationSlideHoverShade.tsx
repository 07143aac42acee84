import { cn } from "../../../base/design-system/index.ts"

/** Answers the pointer, and stays on the slide that is worked on. */
export const PresentationSlideHoverShade = ({ isActive }: { readonly isActive: boolean }) => (
  <span
    aria-hidden
    data-presentation-rail-options=""
    className={cn(
      "pointer-events-none absolute inset-0 rounded-control bg-[black]/20 transition-opacity duration-150 ease-out motion-reduce:transition-none",
      !isActive &&
        "opacity-0 group-hover/slide:opacity-100 group-has-focus-visible/slide:opacity-100"
    )}
  />
)
