import type { Connector } from "#shared/records/connectors/Connector.ts"

type Shareable = Pick<Connector, "visibility" | "creator_id">

// Who has made a connector decides who else finds it, as far as the organization lets people share.

export const canShareConnectorToOrg = (
  { visibility, creator_id }: Shareable,
  userId: string,
  isPermitted: boolean
): boolean =>
  isPermitted && creator_id === userId && (visibility === "PRIVATE" || visibility === "WORKSPACE")

export const canUnshareConnectorFromOrg = (
  { visibility, creator_id }: Shareable,
  userId: string,
  isPermitted: boolean
): boolean => isPermitted && creator_id === userId && visibility === "ORG"

export const canShareConnectorToWorkspace = (
  { visibility, creator_id }: Shareable,
  userId: string,
  isPermitted: boolean
): boolean =>
  isPermitted && creator_id === userId && (visibility === "PRIVATE" || visibility === "ORG")

export const canUnshareConnectorFromWorkspace = (
  { visibility, creator_id }: Shareable,
  userId: string,
  isPermitted: boolean
): boolean => isPermitted && creator_id === userId && visibility === "WORKSPACE"
