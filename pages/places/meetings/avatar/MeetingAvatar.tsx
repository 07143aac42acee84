/*
 * Draws a meeting's avatar as a square that shows a piece of a larger background picture; the
 * offsets are negated to pull that piece into view, and aria-hidden keeps it from screen readers,
 * as it is mere decoration.
 */
import { cn } from "../../../base/design-system/index.ts"
import {
  DEFAULT_MEETING_AVATAR_SIZE_PX,
  getMeetingAvatarPattern
} from "./getMeetingAvatarPattern.ts"

/** A small pattern by which a meeting is known again. */
export function MeetingAvatar({
  meetingId,
  sizePx = DEFAULT_MEETING_AVATAR_SIZE_PX,
  className
}: {
  readonly meetingId: string
  readonly sizePx?: number
  readonly className?: string
}) {
  const { src, fallbackColor, offsetX, offsetY } = getMeetingAvatarPattern({ meetingId, sizePx })
  return (
    <span
      aria-hidden
      className={cn("inline-block shrink-0 rounded-control-sm", className)}
      style={{
        width: sizePx,
        height: sizePx,
        background: `${fallbackColor} url("${src}") -${offsetX}px -${offsetY}px`
      }}
    />
  )
}
