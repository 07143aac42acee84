/*
 * Wraps menu entries and separators in elements that play an entrance once, when they mount. The
 * delay comes from the nearest `EntranceDelayContext`, and is 0 outside of one.
 */
import { createContext, useContext, useLayoutEffect, useRef, type ReactNode } from "react"
import { playEntrance, type AnimationVariants } from "./bubbleMenuAnimation.ts"

/** How long an entry waits before it comes, in seconds. */
export const EntranceDelayContext = createContext(0)

export interface FileMarkdownBubbleMenuAnimatedItemProps {
  readonly children: ReactNode
  readonly variants: AnimationVariants
}

export function FileMarkdownBubbleMenuAnimatedItem({
  children,
  variants
}: FileMarkdownBubbleMenuAnimatedItemProps) {
  return (
    <div ref={useEntrance(variants)} className="flex">
      {children}
    </div>
  )
}

export function FileMarkdownBubbleMenuAnimatedSeparator({
  variants
}: {
  readonly variants: AnimationVariants
}) {
  return (
    <div
      ref={useEntrance(variants)}
      role="separator"
      aria-orientation="vertical"
      className="mx-1 w-px self-stretch bg-(--border-default)"
    />
  )
}

export function useEntrance(variants: AnimationVariants) {
  const element = useRef<HTMLDivElement>(null)
  const delay = useContext(EntranceDelayContext)
  // Keeps the values of the first render, so that a later change of variants or delay doesn't play
  // the entrance again.
  const first = useRef({ variants, delay })
  useLayoutEffect(() => {
    // What `playEntrance` returns becomes the effect's cleanup. A layout effect runs before the
    // browser paints, so the entry isn't first seen in its final state.
    return playEntrance(element.current!, first.current.variants, first.current.delay)
  }, [])
  return element
}
