/*
 * Shows a chat title either at once or unit by unit, where a unit is a letter or a segment that
 * the emoji builder returns. The units are all rendered together, and a growing transition delay
 * lets them fade in one after another. A timer of the same total length then reports the end.
 */
import { useEffect, useEffectEvent } from "react"
import {
  buildCustomEmojiPullUpSegments,
  CustomEmojiText,
  type PullUpSegment
} from "../../../../parts/markdown/index.ts"

export interface AnimatedChatTitleProps {
  readonly title: string
  readonly isAnimating: boolean
  readonly onAnimationComplete?: () => void
}

const STEP_MS = 20
const MAX_DURATION_MS = 900

/** A title that was just found appears letter by letter. */
export const AnimatedChatTitle = ({ isAnimating, ...props }: AnimatedChatTitleProps) =>
  isAnimating ? (
    <AppearingTitle {...props} />
  ) : (
    <CustomEmojiText text={props.title} size="compact" />
  )

function AppearingTitle({
  title,
  onAnimationComplete
}: Omit<AnimatedChatTitleProps, "isAnimating">) {
  const units = buildCustomEmojiPullUpSegments(title, undefined, true) ?? splitIntoLetters(title)
  // Long titles get shorter steps so that the whole stays within 900 ms: 30 units take 20 ms each,
  // 600 in all, while 90 units take 10 ms each. The lower bound of 1 avoids a division by zero for
  // an empty title.
  const stepMs = Math.min(STEP_MS, MAX_DURATION_MS / Math.max(units.length, 1))
  // Calls the newest callback without being a dependency, so a parent that passes a new function
  // on each render does not restart the timer.
  const complete = useEffectEvent(() => onAnimationComplete?.())
  const durationMs = stepMs * units.length
  useEffect(() => {
    // Without motion there is nothing to wait for, but the end is still reported, through a timer
    // of 0 ms.
    const isStill = matchMedia("(prefers-reduced-motion: reduce)").matches
    const timer = setTimeout(complete, isStill ? 0 : durationMs)
    return () => clearTimeout(timer)
  }, [durationMs])
  return (
    <span aria-label={title}>
      {units.map(({ key, content }, index) => (
        <span
          key={key}
          className="motion-safe:transition-opacity motion-safe:duration-150 motion-safe:starting:opacity-0"
          style={{ transitionDelay: `${index * stepMs}ms` }}
        >
          {content}
        </span>
      ))}
    </span>
  )
}

/**
 * Splits by what a reader sees as one character, so an emoji made of several code points is not
 * torn apart.
 */
const graphemes = new Intl.Segmenter(undefined, { granularity: "grapheme" })

const splitIntoLetters = (title: string): readonly PullUpSegment[] =>
  Array.from(graphemes.segment(title), ({ segment }, index) => ({
    key: `char-${index}`,
    content: segment
  }))
