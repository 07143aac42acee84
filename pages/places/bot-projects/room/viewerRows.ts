import { sameActor, type RoomPost } from "../../../bots/projects/index.ts"

interface ViewerRows {
  readonly shown: readonly RoomPost[]
  /** By the id of each private post, the first one of those that stand together. */
  readonly privateGroupOf: ReadonlyMap<string, string>
}

/** What the viewer sees of a room: private posts for others never, their own until they dismiss them. */
export function viewerRows(
  posts: readonly RoomPost[],
  viewerId: string,
  dismissedIds: ReadonlySet<string>
): ViewerRows {
  const shown = posts.filter(
    ({ id, visibleTo }) => visibleTo === null || (visibleTo === viewerId && !dismissedIds.has(id))
  )
  const privateGroupOf = new Map<string, string>()
  let group: string | null = null
  for (const { id, visibleTo } of shown) {
    group = visibleTo === null ? null : (group ?? id)
    if (group !== null) privateGroupOf.set(id, group)
  }
  return { shown, privateGroupOf }
}

/** Longer pauses give the next post a header of its own. */
const RUN_MS = 5 * 60_000

/** Whether a post goes on where its author has just written. */
export function joinsRun(previous: RoomPost | undefined, post: RoomPost): boolean {
  if (!previous || post.title !== null || previous.visibleTo !== null || post.visibleTo !== null) {
    return false
  }
  const isSameOrigin =
    previous.origin?.name === post.origin?.name && previous.origin?.url === post.origin?.url
  const pauseMs = Date.parse(post.createdAt) - Date.parse(previous.createdAt)
  return (
    isSameOrigin && sameActor(previous.author, post.author) && pauseMs >= 0 && pauseMs <= RUN_MS
  )
}
