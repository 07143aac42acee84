import { Effect, Ref, Stream } from "effect"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { translate } from "../../../base/texts/index.ts"
import {
  bubbleKind,
  decide,
  forgetUnseenCodeSession,
  goesOnByItself,
  NotificationsHost,
  Notifier,
  recordCodeSession,
  rememberedSessions,
  sessionUpdateFromSession,
  type SessionsHeard
} from "../../../desktop/notifications/index.ts"
import { Navigation } from "../../../desktop/shell/index.ts"

const nothingHeard: SessionsHeard = {
  sessions: new Map(),
  cooldowns: new Map(),
  pausedSubscriptions: new Map(),
  pendingSubscriptions: new Map()
}

/** Tells the user when a session has ended its work or waits for them, and keeps its place in the tray. */
export const announceSessions = Effect.fnUntraced(function* (
  notifications: Stream.Stream<Notification>,
  /** Those of the cloud, as they change. */
  inCloud: Stream.Stream<CodeSession>,
  isOwnWork: (session: CodeSession) => boolean
) {
  const { navigateToPath } = yield* Navigation
  const { isMainWindowFocused, modeChanges } = yield* NotificationsHost
  const notifier = yield* Notifier
  const mode = yield* Ref.make<Stream.Success<typeof modeChanges>>("none")
  yield* Effect.forkScoped(Stream.runForEach(modeChanges, (next) => Ref.set(mode, next)))
  let heard = nothingHeard

  const announce = Effect.fnUntraced(function* (session: CodeSession) {
    const update = sessionUpdateFromSession(session)
    const before = heard.sessions.get(update.sessionId)?.update
    const now = Date.now()
    heard = { ...heard, sessions: rememberedSessions(heard, update, now) }
    // Only work that was seen running can have ended, and a helper speaks through its parent. What goes on
    // by itself may also end between two turns, such as when its budget is used up.
    const wasAtWork =
      before?.status === "active" || (before && goesOnByItself(before, before.goalEnded))
    const isNews = wasAtWork && update.status !== "active"
    if (!isNews || update.parentSessionId !== undefined) return
    const kind = bubbleKind(update, update.goalEnded)
    const surroundings = { mode: yield* Ref.get(mode), focused: isMainWindowFocused(), now }
    const [decision, next] = decide(heard, { kind, update }, surroundings)
    heard = next
    if (decision.type !== "Notify") return
    const { projectId, id, status, title } = session
    const isWaiting = decision.kind === "codeBlocking"
    yield* notifier.show({
      title: title || translate("codeTasks.untitled"),
      body: isWaiting
        ? translate("notifications.waitingForYourResponse")
        : translate(status === "failed" ? "codeTasks.failed" : "codeTasks.finished"),
      kind: decision.kind,
      count: 1,
      clickAction: navigateToPath(
        `/code/${encodeURIComponent(projectId)}/${encodeURIComponent(id)}`
      )
    })
  })

  yield* Effect.forkScoped(Stream.runForEach(inCloud, announce))
  yield* Stream.runForEach(notifications, (notification) => {
    switch (notification.type) {
      case "session_created":
      case "session_updated":
        if (isOwnWork(notification.data)) return Effect.void
        recordCodeSession(notification.data)
        return announce(notification.data)
      case "session_deleted":
        forgetUnseenCodeSession(notification.data.id)
    }
    return Effect.void
  }).pipe(Effect.forkScoped)
})
