/*
 * Sorts the share context of a link by where it leads, seen from the session: nowhere, damaged,
 * here, another workspace or another organization. The organization is compared first, so that the
 * workspace only decides within the same one. The two results that ask for a move carry the ids,
 * already in lower case; the others carry nothing but their type.
 */
import {
  parseShareContext,
  SHARE_CONTEXT_PARAM,
  type ShareContext
} from "#shared/desktop/navigation/index.ts"
import type { UserSession } from "#shared/service/session.ts"

export type ShareContextSwitch = {
  readonly type: "other-organization" | "other-workspace"
  readonly context: ShareContext
}

/** Where a link wants to be opened, seen from where the user is. */
export type ShareContextRequest =
  | { readonly type: "none" | "invalid" | "current" }
  | ShareContextSwitch

export interface ShareContextInputs {
  readonly searchParams: URLSearchParams
  readonly session: UserSession
}

export function readShareContextRequest({
  searchParams,
  session
}: ShareContextInputs): ShareContextRequest {
  const result = parseShareContext(searchParams.get(SHARE_CONTEXT_PARAM))
  if (result.status === "missing") return { type: "none" }
  if (result.status === "invalid") return { type: "invalid" }
  const organizationId = result.context.organizationId.toLowerCase()
  const workspaceId = result.context.workspaceId.toLowerCase()
  // Tested after lower-casing, as the pattern knows small letters only: an id in capitals passes,
  // while "here" makes the whole request invalid.
  if (!uuid.test(organizationId) || !uuid.test(workspaceId)) return { type: "invalid" }

  const context = { organizationId, workspaceId }
  if (organizationId !== session.organization.id.toLowerCase()) {
    return { type: "other-organization", context }
  }
  return workspaceId === session.workspace.id.toLowerCase()
    ? { type: "current" }
    : { type: "other-workspace", context }
}

const uuid = /^[\da-f]{8}-(?:[\da-f]{4}-){3}[\da-f]{12}$/
