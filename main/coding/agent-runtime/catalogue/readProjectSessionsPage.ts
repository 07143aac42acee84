/*
 * Merges two sources into one page: rows that the runtime lists for the project, and attached
 * sessions in their present state. The runtime's answer comes first, because its last row decides
 * which attached sessions belong on this page and its stamps help to place them in a project. Both
 * parts are then sorted together. The returned cursor carries the runtime's own cursor along with
 * the boundary, so that the next page can go on in both sources from the same point.
 */
import { z } from "zod"
import type { ListedSessionsResponseSchema } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeSessionStatus } from "../records/codeSessionStatus.ts"
import { savedSessionOf } from "../records/savedSessionOf.ts"
import {
  codeSessionIdOf,
  sessionFromAppServerState,
  sessionFromStoredSession
} from "../records/sessionFromAppServerState.ts"
import { compareByActivity, unfilteredGroupBoundary } from "./listedGroups.ts"
import {
  decodeCursor,
  encodeCursor,
  InvalidPaginationCursorError,
  type Page,
  type PageOptions
} from "./pagination.ts"
import type { ListedAttachedSession, SessionQuery } from "./SessionCatalogue.ts"

export interface SessionsPageInput extends PageOptions {
  /** "all", "ongoing" or one status. */
  readonly filter?: string | undefined
  readonly includeArchived?: boolean | undefined
  readonly includePinned?: boolean | undefined
}

/** Where a page has ended: in the stored list, and thereby among the open sessions. */
const PlaceSchema = z.object({
  stored: z.string(),
  after: z.object({
    id: z.string(),
    bumpedAt: z.string(),
    createdAt: z.string(),
    pinnedAt: z.string().nullable()
  })
})

const DEFAULT_LIMIT = 50
const runtimeStatuses = ["idle", "running", "blocked", "failed", "archived"] as const

/**
 * One page of a project's sessions, the latest active first. The runtime pages through what is stored;
 * open sessions are laid among it as they are now, and so a page can be longer than asked for.
 */
export async function readProjectSessionsPage(
  projectId: string,
  input: SessionsPageInput,
  {
    attached,
    isHidden,
    scope,
    list,
    place
  }: {
    readonly attached: readonly ListedAttachedSession[]
    readonly isHidden: (codeSessionId: string) => boolean
    /** None when nothing is stored for the project. */
    readonly scope: Pick<SessionQuery, "projects" | "cwds"> | undefined
    readonly list: (query: SessionQuery) => Promise<z.infer<typeof ListedSessionsResponseSchema>>
    readonly place: (
      session: ListedAttachedSession,
      listed: ProjectStamp | undefined
    ) => Promise<string>
  }
): Promise<Page<CodeSession>> {
  const { limit = DEFAULT_LIMIT, includeArchived, includePinned } = input
  // An unreadable cursor throws here, before the runtime is asked for anything.
  const from = readPlace(input.cursor)
  // The filter speaks of code session statuses and the runtime of its own, so each runtime status
  // is translated and tested. With no filter all five pass, and the query then leaves the status
  // out.
  const statuses = runtimeStatuses.filter((type) =>
    passes(input.filter, codeSessionStatus({ type }))
  )
  // Attached sessions are excluded from the stored list, or they would show up twice. Without a
  // scope nothing is asked, and the page consists of attached sessions only.
  const answer =
    scope &&
    (await list({
      ...scope,
      excludeSessionIds: attached.flatMap(({ appServerIds }) => [...appServerIds]),
      hasCwd: true,
      orderBy: "bumped",
      limit,
      ...(from && { cursor: from.stored }),
      ...(includeArchived && { includeArchived }),
      ...(!includePinned && { pinned: false }),
      ...(statuses.length < runtimeStatuses.length && { status: statuses })
    }))
  const rows = (answer?.items ?? []).map(savedSessionOf).filter((row) => row !== undefined)
  // Only a page with a successor has a lower end. On the last one the remaining attached sessions
  // must all fit, however old they are.
  const end = answer?.nextCursor
    ? unfilteredGroupBoundary(rows, compareByActivity, false)
    : undefined

  // The results stay in the order of the attached sessions, which the first filter below needs: it
  // looks them up by index, so it has to run before another filter shifts the positions.
  const projectIds = await Promise.all(
    attached.map((session) => place(session, answer?.excludedProjects[session.state.session.id]))
  )
  // The window leaves out the place where the page before ended and includes its own end, so a
  // session on the border is not shown twice. With an end at 09:00, a session bumped at 09:30 is
  // on this page and one of 08:30 waits for the next.
  const open = attached
    .filter((_, index) => projectIds[index] === projectId)
    .filter(({ codeSessionId }) => !isHidden(codeSessionId))
    .map(({ codeSessionId: id, state }) => sessionFromAppServerState(state, { id, projectId }))
    .filter(
      (session) =>
        passes(input.filter, session.status) &&
        (includeArchived || !session.isArchived) &&
        (includePinned || session.pinnedAt === null) &&
        (!from || compareByActivity(from.after, session) < 0) &&
        (!end || compareByActivity(session, end) <= 0)
    )
  const stored = (answer?.items ?? []).map((session) =>
    sessionFromStoredSession(session, { id: codeSessionIdOf(session), projectId })
  )
  // The limit has bounded the stored rows alone; nothing is cut off after the merge, as the next
  // page starts beyond the boundary and would not bring it back.
  return {
    items: [...stored, ...open].toSorted(compareByActivity),
    nextCursor:
      answer?.nextCursor && end
        ? encodeCursor(JSON.stringify({ stored: answer.nextCursor, after: end }))
        : null
  }
}

const passes = (filter = "all", status: string): boolean =>
  filter === "all" ||
  filter === status ||
  (filter === "ongoing" && (status === "active" || status === "blocked"))

/**
 * Bad encoding, broken JSON and a wrong shape all end in the same error, so callers have one case
 * to handle.
 */
function readPlace(cursor: string | null | undefined): z.infer<typeof PlaceSchema> | undefined {
  if (cursor == null) return undefined
  try {
    return PlaceSchema.parse(JSON.parse(decodeCursor(cursor)))
  } catch {
    throw new InvalidPaginationCursorError()
  }
}
