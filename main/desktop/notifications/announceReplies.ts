import { Effect, Layer, Ref, Stream } from "effect"
import type { UnreadChat } from "#shared/desktop/notifications/rpc.ts"
import type { NotificationMode } from "#shared/desktop/notifications/settings.ts"
import { getMessagesActiveBranch } from "#shared/records/chat/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { AuthService, ServiceClient, toEffectClient } from "../../service/account/index.ts"
import { Navigation } from "../shell/index.ts"
import { describeReplies, type ChatNews } from "./describeReplies.ts"
import { NotificationsHost } from "./NotificationsHost.ts"
import { Notifier } from "./Notifier.ts"
import { ShownNotices } from "./ShownNotices.ts"
import { UnreadChats } from "./UnreadChats.ts"

const logger = getLogger("notifications")

/** For the first words of an answer. The chat's title alone is better than a notice that comes late. */
const LONGEST_WAIT = "3 seconds"

/** Tells the user of answers in chats that were read until then. */
export const announceReplies = Layer.effectDiscard(
  Effect.gen(function* () {
    const { message } = toEffectClient(yield* ServiceClient)
    const { accountChanges } = yield* AuthService
    const { navigateToPath, showApp } = yield* Navigation
    const { modeChanges } = yield* NotificationsHost
    const notifier = yield* Notifier
    const unreadChats = yield* UnreadChats
    const mode = yield* Ref.make<NotificationMode>("none")
    const shown = new ShownNotices()
    yield* Effect.forkScoped(Stream.runForEach(modeChanges, (next) => Ref.set(mode, next)))
    yield* Effect.forkScoped(Stream.runForEach(accountChanges, () => unreadChats.forget))

    const readNews = (chat: UnreadChat): Effect.Effect<ChatNews> =>
      message.all.query({ chatId: chat.id, turns: 1 }).pipe(
        Effect.map(({ items }) => ({ chat, answer: getMessagesActiveBranch(items).at(-1) })),
        Effect.timeout(LONGEST_WAIT),
        Effect.orElseSucceed(() => ({ chat, answer: undefined }))
      )

    const announce = Effect.fnUntraced(function* (chats: readonly UnreadChat[]) {
      const current = yield* Ref.get(mode)
      if (current === "none" || chats.length === 0) return
      const news = yield* Effect.forEach(chats, readNews, { concurrency: 4 })
      const notice = describeReplies(news, current)
      if (!notice) return
      const { route, ...content } = notice
      const clickAction = route === null ? showApp : navigateToPath(route)
      const signal = shown.add(chats.map(({ id }) => id))
      yield* notifier.show({ ...content, clickAction, signal })
    })

    const tell = Effect.fnUntraced(function* (
      chats: readonly UnreadChat[] | null,
      news: readonly UnreadChat[]
    ) {
      // Nobody is signed in where there is no list.
      shown.closeRead(new Set(chats?.map(({ id }) => id)))
      yield* Effect.catchCause(announce(news), (cause) =>
        Effect.sync(() => logger.warn("New answers were not announced", { cause }))
      )
    })

    yield* unreadChats.chats.pipe(
      Stream.mapAccum(
        (): readonly UnreadChat[] | null => null,
        (before, chats) => [chats, [{ chats, news: findNewlyUnread(before, chats) }]]
      ),
      Stream.runForEach(({ chats, news }) => tell(chats, news)),
      Effect.forkScoped
    )
  })
)

/** The first list after a start or a change of account is no news. */
export function findNewlyUnread(
  before: readonly UnreadChat[] | null,
  chats: readonly UnreadChat[] | null
): readonly UnreadChat[] {
  if (!before || !chats) return []
  const known = new Set(before.map(({ id }) => id))
  return chats.filter(({ id }) => !known.has(id))
}
