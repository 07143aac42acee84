import type { RoomPost } from "../../../bots/projects/index.ts"
import { joinsRun } from "./viewerRows.ts"

/** What stands in a room, from top to bottom. */
export type RoomItem =
  | { readonly kind: "day"; readonly key: string; readonly at: number }
  | { readonly kind: "new"; readonly key: string }
  | {
      readonly kind: "post"
      readonly key: string
      readonly post: RoomPost
      /** Its author has just written above it. */
      readonly isContinued: boolean
      /** The first of some that only the viewer can see. */
      readonly opensPrivate: boolean
    }

interface RoomItemsInput {
  readonly posts: readonly RoomPost[]
  readonly privateGroupOf: ReadonlyMap<string, string>
  /** Above it stands the line for what is new. */
  readonly firstNewId: string | null
}

export function roomItems({
  posts,
  privateGroupOf,
  firstNewId
}: RoomItemsInput): readonly RoomItem[] {
  let lastDay = ""
  return posts.flatMap((post, place): readonly RoomItem[] => {
    const { id, createdAt } = post
    const at = new Date(createdAt)
    const day = at.toDateString()
    const isNewDay = day !== lastDay
    const isNew = id === firstNewId
    lastDay = day
    return [
      ...(isNewDay ? [{ kind: "day" as const, key: `day ${id}`, at: at.getTime() }] : []),
      ...(isNew ? [{ kind: "new" as const, key: "new" }] : []),
      {
        kind: "post",
        key: id,
        post,
        isContinued: !isNewDay && !isNew && joinsRun(posts[place - 1], post),
        opensPrivate: privateGroupOf.get(id) === id
      }
    ]
  })
}

export interface Absence {
  /** When the last post was written that the viewer has read. Null where they have read nothing yet. */
  readonly readAt: string | null
  /** When they came back, in milliseconds since the epoch. What comes now they see coming. */
  readonly cameAt: number
}

/** The first post that others have written while the viewer was away. */
export function firstNewPostId(
  posts: readonly RoomPost[],
  { readAt, cameAt }: Absence,
  viewerId: string
): string | null {
  if (readAt === null) return null
  const first = posts.find(({ createdAt, author }) => {
    const at = Date.parse(createdAt)
    const isOwn = author.kind === "person" && author.id === viewerId
    return at > Date.parse(readAt) && at <= cameAt && !isOwn
  })
  return first?.id ?? null
}
