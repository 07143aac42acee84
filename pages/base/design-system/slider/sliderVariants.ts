/*
 * Holds the classes of the slider's root and its parts. The thumb is a named group: the handle and
 * the value take their look from the attributes on it, so those names must match what
 * `SliderControl` sets.
 */
import { tv } from "../kit/tv.ts"

/**
 * Each call gives one function for each slot, and `base` is the root's.
 */
export const sliderVariants = tv({
  base: "relative flex h-5 w-full touch-none items-center select-none data-disabled:opacity-45",
  slots: {
    track: "relative h-1 w-full rounded-full bg-state-pressed",
    range: "absolute h-full rounded-full bg-primary",
    thumb: "group/thumb relative block outline-none",
    handle: [
      "block size-4 rounded-full bg-card inset-ring inset-ring-control shadow-control transition-colors",
      "hover:inset-ring-subtle group-aria-invalid/thumb:inset-ring-danger",
      "outline-offset-2 outline-(--border-focus) group-data-focus-ring/thumb:outline-2"
    ],
    value: [
      "pointer-events-none absolute bottom-full left-1/2 mb-1.5 w-max -translate-x-1/2 rounded-control",
      "bg-inverted px-1.5 py-0.5 text-ui-xs font-medium text-inverted-default",
      "opacity-0 transition-opacity group-data-value-visible/thumb:opacity-100"
    ]
  }
})
