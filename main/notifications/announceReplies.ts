/*
 * Watches the list of unread chats and shows a notification for those that were not in the list
 * before. One chat gets its title and a preview of its answer, several share one notification. The
 * mode and the account are followed in streams of their own, and the mode is looked up at the
 * moment of announcing.
 */
import { getMessagesActiveBranch } from "#shared/chat/index.ts"
import { buildResponsePreview } from "#shared/notifications/buildResponsePreview.ts"
import type { UnreadChat } from "#shared/notifications/rpc.ts"
import type { NotificationMode } from "#shared/notifications/settings.ts"
import { Effect, Layer, Ref, Stream } from "effect"
import { AuthService, ServiceClient, toEffectClient } from "../account/index.ts"
import { Navigation, translate } from "../shell/index.ts"
import { getLogger } from "../telemetry/index.ts"
import { Notifier } from "./Notifier.ts"
import { NotificationsHost } from "./NotificationsHost.ts"
import { UnreadChats } from "./UnreadChats.ts"

const logger = getLogger("notifications")

/** Tells the user of answers in chats that were read until then. */
export const announceReplies = Layer.effectDiscard(
  Effect.gen(function* () {
    const { message } = toEffectClient(yield* ServiceClient)
    const { accountChanges } = yield* AuthService
    const { navigateToPath, showApp } = yield* Navigation
    const { modeChanges } = yield* NotificationsHost
    const notifier = yield* Notifier
    const unreadChats = yield* UnreadChats
    // Nothing is announced until the first mode has arrived.
    const mode = yield* Ref.make<NotificationMode>("none")
    yield* Effect.forkScoped(Stream.runForEach(modeChanges, (next) => Ref.set(mode, next)))
    yield* Effect.forkScoped(Stream.runForEach(accountChanges, () => unreadChats.forget))

    // Takes the last message of the active branch, or null when there is none.
    const readPreview = (chatId: string) =>
      Effect.map(message.all.query({ chatId, turns: 1 }), ({ items }) => {
        const answer = getMessagesActiveBranch(items).at(-1)
        return answer ? buildResponsePreview(answer) : null
      })

    const announceOne = Effect.fnUntraced(function* ({ id, title, route }: UnreadChat) {
      yield* notifier.show({
        title: title || translate("notifications.newAnswer"),
        // The chat is there all the same when its text cannot be read.
        body: (yield* Effect.orElseSucceed(readPreview(id), () => null)) ?? "",
        kind: "chatResponse",
        count: 1,
        clickAction: navigateToPath(route)
      })
    })

    // No chats means no notification. With three, one notification counts 3 and opens the app
    // instead of a chat. Chats that come up in another mode than "all" are dropped and not made up
    // for later.
    const announce = Effect.fnUntraced(function* (chats: readonly UnreadChat[]) {
      const [first, second] = chats
      if (!first || (yield* Ref.get(mode)) !== "all") return
      if (!second) {
        yield* announceOne(first)
        return
      }
      yield* notifier.show({
        title: translate("notifications.newAnswers", { count: chats.length }),
        body: chats.flatMap(({ title }) => title || []).join("\n"),
        kind: "chatResponse",
        count: chats.length,
        clickAction: showApp
      })
    })

    // Keeps the previous list as state: null, [a], [a, b] announces nothing twice and then b. A
    // failed announcement is caught for each list, as it would otherwise end the stream and
    // silence later answers.
    yield* unreadChats.chats.pipe(
      Stream.mapAccum(
        (): readonly UnreadChat[] | null => null,
        (before, chats) => [chats, [findNewlyUnread(before, chats)]]
      ),
      Stream.runForEach((chats) =>
        Effect.catchCause(announce(chats), (cause) =>
          Effect.sync(() => logger.warn("New answers were not announced", { cause }))
        )
      ),
      Effect.forkScoped
    )
  })
)

/** The first list after a start or a change of account is no news. */
export function findNewlyUnread(
  before: readonly UnreadChat[] | null,
  chats: readonly UnreadChat[] | null
): readonly UnreadChat[] {
  // A null list also becomes the previous one, so the list after it counts as the first again.
  if (!before || !chats) return []
  // Only ids are compared. A further answer in a chat that is still unread is not announced, but a
  // chat that left the list and comes back is.
  const known = new Set(before.map(({ id }) => id))
  return chats.filter(({ id }) => !known.has(id))
}
