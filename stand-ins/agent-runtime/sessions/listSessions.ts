/*
 * Turns a list request into SQL conditions with bound values, runs them against the session table
 * and parses the JSON records it gets back. The filters and the cursor stay apart because the
 * total counts by the filters alone, while a page also obeys the cursor. Both queries go through
 * select, which fixes the order and leaves out sessions with a parent.
 */
import type { SQLInputValue } from "node:sqlite"
import type { ParamsOf, ResultOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import type { AppServerArtifact } from "#shared/desktop/agent-runtime/sideWork.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { HomeDatabase } from "../home/HomeDatabase.ts"
import { readArtifacts } from "./artifacts.ts"

type Query = ParamsOf<"session/list">
/**
 * The values stand in the order of the ? marks in the SQL, one for each; select relies on this
 * when it binds them.
 */
type Condition = readonly [sql: string, ...values: readonly SQLInputValue[]]

/** A page of the sessions that pass all filters, last active first. */
export function listSessions(database: HomeDatabase, query: Query): ResultOf<"session/list"> {
  const filters = filtersOf(query)
  const place: Condition[] = query.cursor === undefined ? [] : [readCursor(query.cursor)]
  // One row more than the limit shows whether another page follows: with a limit of 10, an 11th
  // row means yes, and the slice drops it.
  const rows = select(database, "conversation, record", [...filters, ...place], query.limit + 1)
  const page = rows.slice(0, query.limit).map((row) => ({
    conversation: String(row["conversation"]),
    record: JSON.parse(String(row["record"])) as AppServerSession
  }))
  // The cursor names the last row shown, not the extra one, which would otherwise be skipped on
  // the next page. An empty page has no last row and gives null.
  const last = page.at(-1)
  return {
    items: page.map(({ record }) => record),
    nextCursor:
      rows.length > query.limit && last
        ? JSON.stringify([last.record.bumpedAt, last.conversation])
        : null,
    excludedProjects: readProjects(database, query.excludeSessionIds ?? []),
    ...(query.include?.includes("total") && {
      total: Number(select(database, "count(*) AS total", filters)[0]?.["total"])
    }),
    ...(query.include?.includes("pullRequests") && {
      pullRequests: page.flatMap(({ conversation, record }) =>
        readArtifacts(database, conversation)
          .filter(({ isDismissed }) => !isDismissed)
          .map(({ artifact: { externalKey, externalUrl, details } }) => ({
            sessionId: nameAskedFor(query, record),
            externalKey,
            externalUrl,
            state: readState(details)
          }))
      )
    })
  }
}

function select(
  database: HomeDatabase,
  columns: string,
  conditions: readonly Condition[],
  limit = -1
) {
  // The fixed parent condition comes first, so each further one can begin with AND and an empty
  // list still gives valid SQL. The texts go in as they stand; whatever comes from the query
  // belongs in the values.
  const where = conditions.map(([sql]) => `AND ${sql}`).join(" ")
  const values = conditions.flatMap(([, ...others]) => others)
  return database.all(
    `SELECT ${columns} FROM session WHERE parent IS NULL ${where}
     ORDER BY record ->> 'bumpedAt' DESC, conversation DESC LIMIT ?`,
    ...values,
    limit
  )
}

/**
 * A field that is left out adds no condition, but an empty list does: empty sessionIds match
 * nothing, and empty excludeSessionIds exclude nothing.
 */
function filtersOf(query: Query): readonly Condition[] {
  // A list travels as one JSON text, so the SQL needs a single ? whatever its length.
  const named = `(SELECT conversation FROM sessionName WHERE id IN (SELECT value FROM json_each(?)))`
  // Kind and id become one text to compare with a single IN: kind "x" and id "7" give "x 7". The
  // CASE below must build exactly the same text.
  const stamps = query.projects?.map(({ kind, id }) => (kind === "none" ? "none" : `${kind} ${id}`))
  const conditions: readonly (Condition | false | undefined)[] = [
    query.sessionIds && [`conversation IN ${named}`, JSON.stringify(query.sessionIds)],
    query.excludeSessionIds && [
      `conversation NOT IN ${named}`,
      JSON.stringify(query.excludeSessionIds)
    ],
    query.includeArchived !== true && ["record ->> 'archivedAt' IS NULL"],
    either(query.hasCwd, "record ->> 'cwd' IS NOT NULL"),
    either(query.owesReply, "owesReply"),
    either(query.unseen, "record ->> 'isUnseen'"),
    either(query.pinned, "record ->> 'pinnedAt' IS NOT NULL"),
    query.cwds && [
      "record ->> 'cwd' IN (SELECT value FROM json_each(?))",
      JSON.stringify(query.cwds)
    ],
    query.status && [
      "record ->> '$.status.type' IN (SELECT value FROM json_each(?))",
      JSON.stringify(query.status)
    ],
    stamps && [
      `CASE coalesce(record ->> '$.project.kind', 'none') WHEN 'none' THEN 'none'
       ELSE record ->> '$.project.kind' || ' ' || (record ->> '$.project.id') END
       IN (SELECT value FROM json_each(?))`,
      JSON.stringify(stamps)
    ]
  ]
  return conditions.filter((condition) => condition !== undefined && condition !== false)
}

/**
 * Undefined doesn't filter, true takes the condition and false its opposite.
 */
const either = (isWanted: boolean | undefined, sql: string): Condition | undefined =>
  isWanted === undefined ? undefined : [isWanted ? sql : `NOT (${sql})`]

/** It tells the place in the order: a running session moves to the top between two pages. */
function readCursor(cursor: string): Condition {
  try {
    const [bumpedAt, conversation] = JSON.parse(cursor) as readonly unknown[]
    const place = [Number(bumpedAt), String(conversation)] as const
    // This compares as select sorts, with conversation deciding between equal times: after [500,
    // "b"] come [500, "a"] and all of 499, but not [500, "b"] again.
    return ["(record ->> 'bumpedAt', conversation) < (?, ?)", ...place]
  } catch {
    throw new RequestFailed("invalid_params", "No such cursor")
  }
}

function readProjects(
  database: HomeDatabase,
  sessionIds: readonly string[]
): ResultOf<"session/list">["excludedProjects"] {
  // Two names of one session give two entries, and an unknown id gives none.
  const rows = database.all(
    `SELECT sessionName.id, record ->> 'project' AS project FROM sessionName
     JOIN session USING (conversation) WHERE sessionName.id IN (SELECT value FROM json_each(?))`,
    JSON.stringify(sessionIds)
  )
  return Object.fromEntries(
    rows.map(({ id, project }) => [
      id,
      project === null ? { kind: "none" } : JSON.parse(String(project))
    ])
  )
}

/**
 * A session with id "b" and former id "a" that was asked for as "a" is reported as "a", so the
 * caller can match it. The present id wins if both were asked for.
 */
const nameAskedFor = ({ sessionIds = [] }: Query, { id, formerIds }: AppServerSession): string =>
  [id, ...formerIds].find((name) => sessionIds.includes(name)) ?? id

const readState = (details: AppServerArtifact["details"]): string => {
  const state = details?.["state"]
  return typeof state === "string" ? state : "unknown"
}
