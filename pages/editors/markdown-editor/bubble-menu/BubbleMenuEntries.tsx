import type { ReactNode } from "react"
import {
  EntranceDelayContext,
  FileMarkdownBubbleMenuAnimatedItem,
  FileMarkdownBubbleMenuAnimatedSeparator,
  useEntrance
} from "./AnimatedEntries.tsx"
import { getAnimationVariants, type AnimationIntensity } from "./bubbleMenuAnimation.ts"
import { processChildren } from "./processChildren.ts"

interface BubbleMenuEntriesProps {
  readonly intensity: AnimationIntensity
  /** Each is an entry. A `BubbleMenuSeparator` shows where there is something on both sides. */
  readonly children: ReactNode
}

/** The row of a menu above a selection. Its entries come one after the other. */
export function BubbleMenuEntries({ intensity, children }: BubbleMenuEntriesProps) {
  const variants = getAnimationVariants(intensity)
  const entrance = useEntrance(variants.container)
  const { staggerChildren = 0, delayChildren = 0 } = variants.container.visible.transition
  return (
    <div ref={entrance} className="flex flex-wrap items-center gap-0.5">
      {processChildren(children).map((entry, index) => (
        <EntranceDelayContext key={entry.key} value={delayChildren + index * staggerChildren}>
          {entry.type === "separator" ? (
            <FileMarkdownBubbleMenuAnimatedSeparator variants={variants.separator} />
          ) : (
            <FileMarkdownBubbleMenuAnimatedItem variants={variants.item}>
              {entry.element}
            </FileMarkdownBubbleMenuAnimatedItem>
          )}
        </EntranceDelayContext>
      ))}
    </div>
  )
}
