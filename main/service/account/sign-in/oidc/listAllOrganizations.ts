/*
 * Reads a paged list of organizations to its end, one page after another, handing each page's
 * cursor to the next request. A failing page fails the whole call, and what was read before is
 * dropped.
 */
import { Effect } from "effect"
import { getLogger } from "../../../../base/telemetry/index.ts"

export interface OrganizationEntry {
  readonly id: string
  readonly name: string
  readonly customDomain: string | null
}

export interface OrganizationPage<Cursor> {
  readonly items: readonly OrganizationEntry[]
  readonly nextCursor?: Cursor
}

const MAX_ORGANIZATION_PAGES = 50

const logger = getLogger("desktop_auth")

/** All organizations of the account. Of very many, those that were read in time. */
export const listAllOrganizations = Effect.fnUntraced(function* <Cursor, Failure>(
  fetchPage: (cursor: Cursor | undefined) => Effect.Effect<OrganizationPage<Cursor>, Failure>
) {
  const organizations: OrganizationEntry[] = []
  let cursor: Cursor | undefined
  for (let pages = 0; pages < MAX_ORGANIZATION_PAGES; pages++) {
    const { items, nextCursor } = yield* fetchPage(cursor)
    for (const { id, name, customDomain } of items) organizations.push({ id, name, customDomain })
    // Only undefined ends the list; an empty page that names a cursor is followed by another
    // request.
    if (nextCursor === undefined) return organizations
    cursor = nextCursor
  }
  // Reached when the 50th page still names a next one: the caller gets the shortened list as a
  // success, and just the log tells.
  logger.warn("Not all organizations were read", {
    stage: "organization_pages_capped",
    pages: MAX_ORGANIZATION_PAGES,
    organizations: organizations.length
  })
  return organizations
})
