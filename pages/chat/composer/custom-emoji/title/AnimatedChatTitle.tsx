/*
 * Fades a title in piece by piece and reports when the time for it is over. splitTitle cuts the
 * title into graphemes and whole custom emojis, and the component turns the position of each into
 * a transition delay. One timer, not the transitions, decides when onAnimationComplete is called.
 */
import { useEffect, useEffectEvent, type ReactNode } from "react"
import { findCustomEmojiShortcodes } from "#shared/custom-emoji/index.ts"
import { cn } from "../../../../design-system/index.ts"
import { CustomEmoji } from "../../../../markdown/index.ts"

export interface AnimatedChatTitleProps {
  readonly title: string
  readonly isAnimating: boolean
  readonly onAnimationComplete?: () => void
}

const STEP_MS = 20
const MAX_DURATION_MS = 900

/** A title that was just found appears letter by letter. */
export function AnimatedChatTitle({
  title,
  isAnimating,
  onAnimationComplete
}: AnimatedChatTitleProps) {
  const units = splitTitle(title)
  // Long titles go faster: 30 units take 20 ms each, 600 in all, while 90 units get 10 ms each to
  // stay within 900. The 1 keeps an empty title from dividing by zero.
  const stepMs = Math.min(STEP_MS, MAX_DURATION_MS / Math.max(units.length, 1))
  // Calls the newest callback without being a dependency, so a new function from the parent does
  // not restart the timer.
  const complete = useEffectEvent(() => onAnimationComplete?.())
  const durationMs = stepMs * units.length
  useEffect(() => {
    if (!isAnimating) return undefined
    // With reduced motion the completion is still reported, only without the wait.
    const isStill = matchMedia("(prefers-reduced-motion: reduce)").matches
    const timer = setTimeout(complete, isStill ? 0 : durationMs)
    return () => clearTimeout(timer)
  }, [isAnimating, durationMs])
  return (
    <span aria-label={isAnimating ? title : undefined}>
      {units.map(({ key, content, index }) => (
        <span
          key={key}
          className={cn(
            isAnimating &&
              "motion-safe:transition-opacity motion-safe:duration-150 motion-safe:starting:opacity-0"
          )}
          style={isAnimating ? { transitionDelay: `${index * stepMs}ms` } : undefined}
        >
          {content}
        </span>
      ))}
    </span>
  )
}

interface TitleUnit {
  readonly key: string
  readonly index: number
  readonly content: ReactNode
}

const graphemes = new Intl.Segmenter(undefined, { granularity: "grapheme" })

/** Letters as people count them, and emojis as a whole. */
function splitTitle(title: string): TitleUnit[] {
  const units: TitleUnit[] = []
  const add = (content: ReactNode) => {
    const index = units.length
    units.push({ key: `at-${index}`, index, content })
  }
  let end = 0
  for (const match of findCustomEmojiShortcodes(title)) {
    for (const { segment } of graphemes.segment(title.slice(end, match.start))) add(segment)
    add(<CustomEmoji shortcode={match.shortcode} value={match.value} />)
    end = match.end
  }
  // The rest after the last emoji, or the whole title where there is none.
  for (const { segment } of graphemes.segment(title.slice(end))) add(segment)
  return units
}
