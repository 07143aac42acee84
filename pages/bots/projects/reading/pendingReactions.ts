/*
 * Holds the viewer's reactions until the service has answered, and lays them over posts as they
 * are shown. The posts themselves are not changed.
 */
import { PageStore } from "../../../service/account-change/index.ts"
import { sameActor, type ActorRef } from "../room/actors.ts"
import { toggleReactionOf, type RoomPost } from "../room/posts.ts"

export interface PendingReaction {
  readonly postId: string
  readonly emoji: string
  readonly isOn: boolean
}

/** Reactions of the viewer that the service hasn't taken yet. They show at once, whatever is read meanwhile. */
export const pendingReactions = new PageStore<readonly PendingReaction[]>([])

export const hasReacted = (
  { reactions }: Pick<RoomPost, "reactions">,
  emoji: string,
  actor: ActorRef
): boolean =>
  reactions.some(
    (reaction) => reaction.emoji === emoji && reaction.by.some((by) => sameActor(by, actor))
  )

/**
 * Toggles just where the post differs from what is wanted, so a fresh read that already has the
 * reaction doesn't switch it off again. Entries apply in order: on, then off, ends as off.
 */
export const withPendingReactions = (
  post: RoomPost,
  pending: readonly PendingReaction[],
  viewer: ActorRef
): RoomPost =>
  pending
    .filter(({ postId }) => postId === post.id)
    .reduce(
      (shown, { emoji, isOn }) =>
        hasReacted(shown, emoji, viewer) === isOn ? shown : toggleReactionOf(shown, emoji, viewer),
      post
    )
