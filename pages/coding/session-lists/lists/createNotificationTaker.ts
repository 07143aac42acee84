import type { Query, QueryClient } from "@tanstack/react-query"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { findProjectInCache, projectListKey } from "../../projects/index.ts"
import { applyNotification } from "./applyNotification.ts"

const { byId, list, listPinned } = codeTrpcKeys.sessions
const sessionPaths = new Set([byId, list, listPinned].map(({ pathKey }) => String(pathKey()[0])))
const readsSessions = ({ queryKey }: Pick<Query, "queryKey">): boolean =>
  sessionPaths.has(String(queryKey[0]))

/**
 * Shows what the service tells of sessions. A list that is on its way tells how they were before: what was
 * told meanwhile shows once more when it has come.
 */
export function createNotificationTaker(queryClient: QueryClient): {
  readonly take: (notification: Notification) => void
  readonly stop: () => void
} {
  /** The last one of each session. */
  const toldMeanwhile = new Map<string, Notification>()
  /** Each was looked for once: one that is on no page of the list must not be read for at every change. */
  const missedProjects = new Set<string>()
  const isReading = (): boolean => queryClient.isFetching({ predicate: readsSessions }) > 0
  const stop = queryClient.getQueryCache().subscribe((event) => {
    if (toldMeanwhile.size === 0 || !readsSessions(event.query)) return
    const told = [...toldMeanwhile.values()]
    // Also when the lists have gone with their account.
    if (!isReading()) toldMeanwhile.clear()
    if (event.type !== "updated") return
    const { action } = event
    if (action.type !== "success" || action.manual) return
    for (const notification of told) applyNotification(queryClient, notification)
  })
  /** A bot or another window may have made the project that a session is in. */
  const listProjectOf = ({ projectId }: CodeSession): void => {
    const isRead = queryClient.getQueryData(projectListKey) !== undefined
    if (!isRead || missedProjects.has(projectId)) return
    if (findProjectInCache(queryClient, projectId)) return
    missedProjects.add(projectId)
    void queryClient.invalidateQueries(codeTrpcKeys.projects.list.pathFilter())
  }
  return {
    take(notification) {
      applyNotification(queryClient, notification)
      const { type, data } = notification
      const isOfSession =
        type === "session_created" || type === "session_updated" || type === "session_deleted"
      if (!isOfSession) return
      if (isReading()) toldMeanwhile.set(data.id, notification)
      if (type !== "session_deleted") listProjectOf(data)
    },
    stop
  }
}
