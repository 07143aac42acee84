/*
 * Keeps its children mounted while they unfold or fold, so that a parent can hide them with one
 * boolean. State set during rendering remembers the last visible children, a layout effect plays
 * the animation each time the boolean changes, and the end of the closing animation is what
 * unmounts the block.
 */
import { useLayoutEffect, useRef, useState, type ReactNode } from "react"
import { readMotionTiming } from "../../../../base/design-system/index.ts"

const LIVE_MEETING_PILL_PRESENCE_TRANSITION = "slow"
const closed: Keyframe = { opacity: 0, transform: "scaleY(0)" }
const open: Keyframe = { opacity: 1, transform: "scaleY(1)" }

interface LiveMeetingPillPresenceProps {
  readonly isVisible: boolean
  readonly className?: string
  readonly children: ReactNode
}

/** Opens about its middle, and closes the same way. What was shown last stays until then. */
export function LiveMeetingPillPresence({
  isVisible,
  className,
  children
}: LiveMeetingPillPresenceProps) {
  const block = useRef<HTMLDivElement>(null)
  const [isThere, setThere] = useState(isVisible)
  const [shown, setShown] = useState(children)
  // Set while rendering, so that the block exists when the effect looks for it. Set any later, the
  // effect would find no element and the opening would not play.
  if (isVisible && !isThere) setThere(true)
  if (isVisible && shown !== children) setShown(children)
  useLayoutEffect(() => {
    const element = block.current
    if (!element) return undefined
    const animation = element.animate(isVisible ? [closed, open] : [open, closed], {
      ...readMotionTiming(element, LIVE_MEETING_PILL_PRESENCE_TRANSITION),
      fill: "forwards"
    })
    animation.onfinish = () => {
      // Once open, the block looks the same without the held last frame. Once closed, that frame
      // has to stay until the unmount, or the block would flash up at full height.
      if (isVisible) animation.cancel()
      else setThere(false)
    }
    return () => animation.cancel()
  }, [isVisible])
  if (!isThere) return null
  return (
    <div ref={block} className={className}>
      {shown}
    </div>
  )
}
