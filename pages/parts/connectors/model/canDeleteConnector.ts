/*
 * Decides who may delete a connector by how widely it is shared: its owner if it is private,
 * holders of a delete permission if it is shared.
 */
import type { IntegrationVisibility } from "#shared/records/connectors/Connector.ts"

interface DeleteRights {
  readonly visibility: IntegrationVisibility
  readonly isOwner: boolean
  readonly hasWorkspaceDeletePerm: boolean
  readonly hasOrgDeletePerm: boolean
}

export function canDeleteConnector({
  visibility,
  isOwner,
  hasWorkspaceDeletePerm,
  hasOrgDeletePerm
}: DeleteRights): boolean {
  switch (visibility) {
    case "PRIVATE":
      return isOwner
    case "WORKSPACE":
      return hasWorkspaceDeletePerm || hasOrgDeletePerm
    case "ORG":
      return hasOrgDeletePerm
    // Other visibilities, such as GLOBAL, end here: no right is enough for them.
    default:
      return false
  }
}
