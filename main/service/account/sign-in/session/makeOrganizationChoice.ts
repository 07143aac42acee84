/*
 * Maintains `organizationChoice` in the shared model. One effect fills it with the full list, read
 * page by page; the other marks a switch as running, makes the chosen organization active at the
 * service, moves to its domain and then empties the choice. Failures of either end in a log line.
 */
import { Effect, SubscriptionRef } from "effect"
import { z } from "zod"
import { getLogger } from "../../../../base/telemetry/index.ts"
import { runtimeConfig } from "../../server/RuntimeConfig.ts"
import type { ProcedureCalls } from "../../service-client/callProcedures.ts"
import { listAllOrganizations } from "../oidc/listAllOrganizations.ts"
import type { AuthModel } from "../state/DesktopAuthState.ts"

const pageSize = 100

const organizationPage = z.object({
  items: z.array(
    z.object({ id: z.string(), name: z.string(), customDomain: z.string().nullable() })
  ),
  total: z.number()
})

const logger = getLogger("desktop_auth")

/** Lets the user move to another of the account's organizations. */
export function makeOrganizationChoice(
  model: SubscriptionRef.SubscriptionRef<AuthModel>,
  { query, mutate }: ProcedureCalls
) {
  const change = (organizationChoice: AuthModel["organizationChoice"]) =>
    SubscriptionRef.update(model, (now) => ({ ...now, organizationChoice }))

  // Pages count from 1. With a total of 250, pages 1 and 2 name a next one (100 and 200 are below
  // 250) and page 3 does not; a total of exactly 200 ends at page 2.
  const readAll = listAllOrganizations((cursor: number = 1) =>
    Effect.map(query("organization.all", { cursor, pageSize }), (answer) => {
      const { items, total } = organizationPage.parse(answer)
      return cursor * pageSize < total ? { items, nextCursor: cursor + 1 } : { items }
    })
  )

  return {
    chooseOrganization: readAll.pipe(
      Effect.flatMap((organizations) => change({ isSwitching: false, organizations })),
      warn("organizations_unread")
    ),

    selectOrganization: Effect.fnUntraced(function* (organizationId: string) {
      // Taken before the update, so that the list stays visible during the switch; when it is
      // null, the organizations are read afresh below.
      const known = SubscriptionRef.getUnsafe(model).organizationChoice.organizations
      yield* change({ isSwitching: true, organizations: known })
      yield* Effect.gen(function* () {
        const organizations = known ?? (yield* readAll)
        const organization = organizations.find(({ id }) => id === organizationId)
        // An id outside the account's list changes nothing at the service.
        if (!organization) return
        // Must succeed before the move: a failure here skips the reload.
        yield* mutate("session.setActiveOrganization", { organizationId })
        const { customDomain } = organization
        runtimeConfig.moveToOrganizationDomain(customDomain, { reloadPage: true })
      }).pipe(
        warn("organization_not_entered"),
        Effect.ensuring(change({ isSwitching: false, organizations: null }))
      )
    })
  }
}

/**
 * Catches the whole cause, since a page that `parse` rejects throws and so arrives as a defect,
 * not as a typed error.
 */
const warn = (stage: string) =>
  Effect.catchCause(() => Effect.sync(() => logger.warn("No organization to choose", { stage })))
