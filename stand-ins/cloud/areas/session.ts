/*
 * Moves the account into another organization or workspace, and leaves the work to the account.
 */
import type { SessionHandlers } from "#shared/service/session.ts"
import type { Account } from "../people/Account.ts"

export const session = (account: Account): SessionHandlers => ({
  setActiveOrganization: (organizationId) => account.enterOrganization(organizationId),
  setActiveWorkspace: (workspaceId) => account.enterWorkspace(workspaceId)
})
