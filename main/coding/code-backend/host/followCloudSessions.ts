/*
 * Yields the cloud's sessions as notifications bring them, and fills the gaps by reading. Each
 * yielded session also updates the set of ids last seen active. When the source becomes reachable,
 * that set is compared with a new list of active sessions, and those that have left the list are
 * read one by one.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { freshOnly } from "../../../service/code-cloud-cache/index.ts"
import { cloudProjectIds } from "../contract/cloudProjectIds.ts"
import type { LocalCodeProvider } from "../contract/CodeRequestContext.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { followCloudNotifications } from "../contract/notifications/followCloudNotifications.ts"
import { renamed } from "../contract/renamed.ts"

const MAX_ACTIVE = 100

const logger = getLogger("CodeLocal")

/**
 * The cloud's sessions as they change, for notices that also come while no page is open. Those that work
 * are read at first and after each gap, so that no end is missed.
 */
export async function* followCloudSessions(
  { sessions }: Pick<CodeProcedureClient, "sessions">,
  localCodeProvider: Pick<LocalCodeProvider, "getRunningBackend">,
  signal: AbortSignal
): AsyncGenerator<CodeSession, void> {
  const active = new Set<string>()
  const note = (session: CodeSession): CodeSession => {
    if (session.status === "active") active.add(session.id)
    else active.delete(session.id)
    return session
  }

  // With a and b remembered and a list of b and c, only a is read by its id, and the result is a,
  // b, c. A failure gives an empty list, so the stream goes on.
  async function readMissed(): Promise<readonly CodeSession[]> {
    const options = { signal, context: freshOnly }
    try {
      const input = { filter: "active", limit: MAX_ACTIVE }
      const { items } = await sessions.list.query(input, options)
      const atWork = new Set(items.map(({ id }) => id))
      // One failed read must not lose the others. Each id is forgotten even when its read fails,
      // so it isn't asked for again; note adds it back if the session turns out to be active.
      const ended = await Promise.allSettled(
        [...active]
          .filter((id) => !atWork.has(id))
          .map((id) => sessions.byId.query({ id }, options).finally(() => active.delete(id)))
      )
      const { fromCloud } = await cloudProjectIds(localCodeProvider.getRunningBackend())
      const found = ended.flatMap((read) => (read.status === "fulfilled" ? [read.value] : []))
      return renamed([...found, ...items], fromCloud)
    } catch (error) {
      // An abort also makes the queries fail, but then nobody is listening and there is nothing to
      // log.
      if (!signal.aborted) logger.info("The cloud's sessions at work are not known", { error })
      return []
    }
  }

  for await (const notification of followCloudNotifications(localCodeProvider, signal, null)) {
    switch (notification.type) {
      case "session_created":
      case "session_updated":
        yield note(notification.data)
        break
      case "source_changed":
        // The whole batch is noted before its first session is yielded, so the set is up to date
        // even if the reader stops halfway.
        if (notification.data.isReachable) yield* (await readMissed()).map(note)
    }
  }
}
