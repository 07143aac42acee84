import { tv } from "../kit/tv.ts"

export const tooltipVariants = tv({
  base: [
    "z-tooltip flex min-h-6.5 max-w-72 items-center gap-2 rounded-control bg-inverted px-2.25 py-1",
    "text-ui-sm text-inverted-default select-none data-[state=delayed-open]:animate-settle",
    "data-[side=top]:[--settle-from:4px]",
    "**:data-[slot=shortcut]:text-inverted-muted"
  ],
  slots: {
    /** A shortcut beside the tooltip's text. */
    badge: "h-auto bg-transparent px-0 font-normal tracking-widest text-inverted-muted"
  }
})
