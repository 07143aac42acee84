import { roomTextToPlain, type ActorRef, type RoomPost } from "../../../bots/projects/index.ts"

export interface LastLine {
  readonly author: string
  readonly text: string
  /** Milliseconds since the epoch. */
  readonly at: number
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
