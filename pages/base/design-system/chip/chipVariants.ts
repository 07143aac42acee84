import { tv } from "../kit/tv.ts"

export const chipVariants = tv({
  base: [
    "inline-flex h-6.5 max-w-full shrink-0 items-center gap-1.5 rounded-control bg-card px-2.5 text-ui-sm",
    "whitespace-nowrap text-default inset-ring inset-ring-darker transition-colors select-none",
    "[&>svg]:size-4 hover:inset-ring-control active:bg-muted off:opacity-45",
    "data-[state=on]:bg-state-brand data-[state=on]:text-brand data-[state=on]:inset-ring-brand",
    // Looks bolder without being wider: a press must not move the chips beside it.
    "data-[state=on]:[-webkit-text-stroke:0.3px]"
  ],
  slots: { icon: "-mx-0.5 size-3.5! shrink-0 opacity-80 hover:opacity-100" }
})
