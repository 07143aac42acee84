import type { PermissionRequest } from "#shared/service/permission.ts"

/** Who asks, and where the person is at work. */
export interface PermissionUser {
  readonly id: string
  readonly organizationId: string
  readonly workspaceId: string
}

/** Without an id it is about the person's own organization or workspace. */
export type PermissionQuestion =
  | readonly [resourceType: string, permission: string, resourceId: string]
  | readonly [resourceType: "organization" | "workspace", permission: string]

const nobody: PermissionUser = { id: "", organizationId: "", workspaceId: "" }

export function toPermissionRequest(
  question: PermissionQuestion,
  user: PermissionUser = nobody
): PermissionRequest {
  const [type, permission, id = ownResourceId(type, user)] = question
  return { subject: { type: "user", id: user.id }, resource: { type, id }, permission }
}

function ownResourceId(type: string, user: PermissionUser): string {
  if (type === "organization") return user.organizationId
  if (type === "workspace") return user.workspaceId
  throw new Error(`A question about a ${type} has to say which one`)
}
