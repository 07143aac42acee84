import type { Connector } from "#shared/records/connectors/Connector.ts"
import { usePermission } from "../../../../service/account/index.ts"
import {
  canShareConnectorToOrg,
  canShareConnectorToWorkspace,
  canUnshareConnectorFromOrg,
  canUnshareConnectorFromWorkspace
} from "./sharingRules.ts"

interface ConnectorQuestion {
  readonly connector: Connector | undefined
  readonly userId: string
}
interface OrgQuestion extends ConnectorQuestion {
  readonly organizationId?: string | undefined
}
interface WorkspaceQuestion extends ConnectorQuestion {
  readonly workspaceId?: string | undefined
}

// Each says no until the service has answered.

export const useCanShareConnectorToOrg = ({ organizationId, ...question }: OrgQuestion) =>
  useRule(canShareConnectorToOrg, question, ["organization", toOrg, organizationId])

export const useCanUnshareConnectorFromOrg = ({ organizationId, ...question }: OrgQuestion) =>
  useRule(canUnshareConnectorFromOrg, question, ["organization", toOrg, organizationId])

export const useCanShareConnectorToWorkspace = ({ workspaceId, ...question }: WorkspaceQuestion) =>
  useRule(canShareConnectorToWorkspace, question, ["workspace", toWorkspace, workspaceId])

export const useCanUnshareConnectorFromWorkspace = ({
  workspaceId,
  ...question
}: WorkspaceQuestion) =>
  useRule(canUnshareConnectorFromWorkspace, question, ["workspace", toWorkspace, workspaceId])

const toOrg = "share_connector_to_org"
const toWorkspace = "share_connector_to_workspace"

function useRule(
  rule: typeof canShareConnectorToOrg,
  { connector, userId }: ConnectorQuestion,
  [type, permission, id]: readonly ["organization" | "workspace", string, string | undefined]
): boolean {
  const [isPermitted = false, { isFetching, isError }] = usePermission(
    id === undefined ? [type, permission] : [type, permission, id]
  )
  return !isFetching && !isError && connector !== undefined && rule(connector, userId, isPermitted)
}
