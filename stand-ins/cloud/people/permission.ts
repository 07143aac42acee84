/*
 * Answers whether the person of an account may do something in an organization or a workspace.
 */
import type { PermissionHandlers } from "#shared/service/permission.ts"
import type { Account } from "./Account.ts"

/** What somebody may do who administers nothing. */
const membersRights: ReadonlySet<string> = new Set([
  "create_library",
  "share_connector_to_workspace"
])

export const permission = (account: Account): PermissionHandlers => ({
  /** Nobody learns what others may do. */
  check({ subject, resource, permission }) {
    const { person } = account
    if (subject.id !== person.id) return false
    // A workspace leads to its organization, whose role then decides.
    const organization = account.organizations.find(
      ({ id, workspaces }) =>
        id === resource.id || workspaces.some((workspace) => workspace.id === resource.id)
    )
    // Elsewhere even the rights of members don't count.
    if (!organization) return false
    return person.roles[organization.id] === "admin" || membersRights.has(permission)
  }
})
