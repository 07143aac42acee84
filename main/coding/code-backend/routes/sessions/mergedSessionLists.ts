import { randomUUID } from "node:crypto"
import { groupSessions } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { refusal } from "../../errors/refusals.ts"
import {
  createMergedListCursorStore,
  ensureUniqueItemIds,
  fetchNextCandidates,
  type MergedListState,
  type PagedSource
} from "../../merging/mergedLists.ts"
import {
  logSessionListResult,
  logSessionSourcePage,
  type OnPartialFailure
} from "../readSessionSources.ts"

type Compare = (left: CodeSession, right: CodeSession) => number

export interface SessionPage {
  readonly items: CodeSession[]
  readonly nextCursor: string | null
}

interface PageRequest {
  readonly cursor?: string | null | undefined
  readonly limit?: number | undefined
  readonly sources: readonly PagedSource<CodeSession>[]
  readonly onPartialFailure: OnPartialFailure
}

const DEFAULT_LIMIT = 50
/** Several lists of several windows, each down to its end. */
const MAX_STORED_CURSORS = 500

/** One kind of list of sessions from here and from the cloud. A page has whole trees of sessions. */
export function createMergedSessionList(
  route: string,
  { compare, pinnedTree }: { readonly compare: Compare; readonly pinnedTree: boolean }
) {
  // A page may still hold cursors of an earlier run.
  const prefix = `${route}:${randomUUID()}`
  const cursors = createMergedListCursorStore<CodeSession>(prefix, MAX_STORED_CURSORS)
  const group = (sessions: readonly CodeSession[]) => groupSessions(sessions, compare, pinnedTree)

  return {
    /** Whether the cursor is one of this list's own. */
    knows: (cursor: string | null | undefined): boolean => cursors.get(cursor) !== null,

    async read({
      cursor,
      limit = DEFAULT_LIMIT,
      sources,
      onPartialFailure
    }: PageRequest): Promise<SessionPage> {
      const startedAt = performance.now()
      const stored = cursors.get(cursor)
      if (cursor && !stored) {
        throw refusal("BAD_REQUEST", "The list begins again", "cursor_gone")
      }
      // Stays as it was: a page whose answer was lost is asked for again.
      const state: MergedListState<CodeSession> = {
        sourceStates:
          stored?.sourceStates.map(unlessRead) ?? sources.map(() => ({ bufferedItems: [] }))
      }
      await fetchNextCandidates({
        countUnits: (sessions) => group(sessions).length,
        limit,
        onPartialFailure,
        sources: sources.map((source) => logging(route, source)),
        state
      })
      const candidates = state.sourceStates.map((source) =>
        latestCopies(source?.bufferedItems ?? [])
      )
      ensureUniqueItemIds(candidates.flat(), ({ id }) => id)
      const groups = candidates
        .flatMap(group)
        .toSorted((left, right) => compare(left.representative, right.representative))
      const items = groups.slice(0, limit).flatMap(({ sessions }) => sessions)
      const given = new Set(items)
      const rest: MergedListState<CodeSession> = {
        sourceStates: state.sourceStates.map(
          (source, place) =>
            source && {
              nextCursor: source.nextCursor,
              bufferedItems: candidates[place]!.filter((session) => !given.has(session))
            }
        )
      }
      const page = { items, nextCursor: cursors.set(rest) }
      logSessionListResult(
        route,
        page,
        sources.map(({ source }) => source),
        startedAt
      )
      return page
    }
  }
}

/** Else its silence would count as an answer while the other one can't be reached. */
const unlessRead = (source: MergedListState<CodeSession>["sourceStates"][number]): typeof source =>
  source?.nextCursor === null && source.bufferedItems.length === 0 ? undefined : source

/** A session that is at work can move within its list between two reads. */
const latestCopies = (sessions: readonly CodeSession[]): CodeSession[] => [
  ...new Map(sessions.map((session) => [session.id, session])).values()
]

const logging = (
  route: string,
  { source, query }: PagedSource<CodeSession>
): PagedSource<CodeSession> => ({
  source,
  async query(request) {
    const startedAt = performance.now()
    const page = await query(request)
    logSessionSourcePage(route, source, page, startedAt)
    return page
  }
})
