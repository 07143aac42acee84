import { roomTextToPlain, type ActorRef, type RoomPost } from "../../../bots/projects/index.ts"
import { calendarDaysBack, formatsOf, type TimeStyle } from "../../../parts/schedules/index.ts"

const DAY_MS = 24 * 60 * 60 * 1000

export interface LastLine {
  readonly author: string
  readonly text: string
  /** Milliseconds since the epoch. */
  readonly at: number
}

/** The time for today, the weekday for some days, and then the date. */
export function whenLabel(at: number, now: number, style: TimeStyle): string {
  const { time, shortWeekday, date } = formatsOf(style)
  if (calendarDaysBack(at, now, style) === 0) return time.format(at)
  return (now - at < 6 * DAY_MS ? shortWeekday : date).format(at)
}

/** What was said last in a room, in one line. Null where nobody has said anything. */
export function lastLineOf(
  posts: readonly RoomPost[],
  nameOf: (ref: ActorRef) => string
): LastLine | null {
  const last = posts.at(-1)
  if (!last) return null
  const { author, title, text, createdAt } = last
  const words = title ?? roomTextToPlain(text.slice(0, 500), nameOf).replaceAll(/[*_`#>]/g, "")
  return { author: nameOf(author), text: words, at: Date.parse(createdAt) }
}
