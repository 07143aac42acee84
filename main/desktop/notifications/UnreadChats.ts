import { Context, Effect, Layer, PubSub, Stream, SubscriptionRef } from "effect"
import type {
  PendingAsksState,
  UnreadChat,
  UnreadChatsRecord
} from "#shared/desktop/notifications/rpc.ts"
import { computeBadge, type DockBadge } from "./computeBadge.ts"
import { NotificationsHost } from "./NotificationsHost.ts"
import { sameChats } from "./sameChats.ts"

/** The unread chats and open questions, as the main view last told of them. */
export class UnreadChats extends Context.Service<
  UnreadChats,
  {
    /** Null until the main view has told of them; then each list that shows something else. */
    readonly chats: Stream.Stream<readonly UnreadChat[] | null>
    readonly set: (record: UnreadChatsRecord) => Effect.Effect<void>
    /** Another account has other chats. */
    readonly forget: Effect.Effect<void>
    readonly setPendingAsksBadge: (state: PendingAsksState) => Effect.Effect<void>
    readonly badge: Stream.Stream<DockBadge>
    readonly markAllChatsRead: Effect.Effect<void>
    /** One event for each request, for the main view. */
    readonly markAllReadRequests: Stream.Stream<void>
  }
>()("notifications/UnreadChats") {
  static readonly layer = Layer.effect(
    UnreadChats,
    Effect.gen(function* () {
      const { dockBadgeMode } = yield* NotificationsHost
      const chats = yield* SubscriptionRef.make<readonly UnreadChat[] | null>(null)
      const pendingAsks = yield* SubscriptionRef.make<PendingAsksState | null>(null)
      const requests = yield* PubSub.unbounded<void>()
      const changes = Stream.changes(SubscriptionRef.changes(chats))
      return {
        chats: changes,
        set: (record) =>
          SubscriptionRef.update(chats, (current) =>
            current && sameChats(current, record.chats) ? current : record.chats
          ),
        forget: Effect.andThen(
          SubscriptionRef.set(chats, null),
          SubscriptionRef.set(pendingAsks, null)
        ),
        setPendingAsksBadge: (state) => SubscriptionRef.set(pendingAsks, state),
        badge: Stream.zipLatestWith(
          Stream.zipLatest(changes, SubscriptionRef.changes(pendingAsks)),
          dockBadgeMode,
          ([unread, asks], mode) => computeBadge(unread?.length ?? 0, asks, mode)
        ),
        markAllChatsRead: Effect.asVoid(PubSub.publish(requests, undefined)),
        markAllReadRequests: Stream.fromPubSub(requests)
      }
    })
  )
}
