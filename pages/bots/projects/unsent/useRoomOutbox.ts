/*
 * Connects components to the account's one outbox: they render again whenever its posts change,
 * and what has been sent moves into the query cache.
 */
import { useSyncExternalStore } from "react"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useProjectsClient } from "../client/ProjectsClientProvider.tsx"
import { joinMentionedKivets, updatePosts } from "../room/cacheEdits.ts"
import type { RoomPost } from "../room/posts.ts"
import { roomOutboxOf, type RoomOutbox } from "./RoomOutbox.ts"
import type { UnsentPost } from "./UnsentPost.ts"

/** Whatever uses it also sends what an earlier visit has left. */
export function useRoomOutbox(): {
  readonly outbox: RoomOutbox
  readonly unsent: ReadonlyMap<string, UnsentPost>
} {
  const { session: account } = useAuthenticatedSession()
  // `showSent` belongs to the module, not to a component, because the outbox keeps the callback it
  // was created with and outlives whoever rendered first.
  const outbox = roomOutboxOf(account, useProjectsClient(), showSent)
  return { outbox, unsent: useSyncExternalStore(outbox.subscribe, outbox.getSnapshot) }
}

/**
 * Runs before the outbox forgets the post, so there is no moment in which the post is in neither
 * place.
 */
function showSent(post: RoomPost): void {
  joinMentionedKivets(queryClient, post)
  // A post already in the list by its id isn't added twice.
  updatePosts(queryClient, post, (posts) =>
    posts.some(({ id }) => id === post.id) ? posts : [...posts, post]
  )
}
