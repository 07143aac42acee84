/*
 * Reduces each form of person record to the plain ids that a permission request takes, telling the
 * forms apart by one telltale key.
 */
import type { PermissionUser } from "./toPermissionRequest.ts"

interface WithId {
  readonly id: string
}
interface WithUuid {
  readonly uuid: string
}

/** The forms in which pages hold a person and where that person is at work. */
export type PersonAtWork =
  | (WithUuid & { readonly organization: WithUuid; readonly workspace: WithUuid })
  | { readonly user: WithId; readonly organization: WithId; readonly workspace: WithId }
  | PermissionUser

export function toPermissionUser(person: PersonAtWork): PermissionUser {
  if ("uuid" in person) {
    const { uuid: id, organization, workspace } = person
    return { id, organizationId: organization.uuid, workspaceId: workspace.uuid }
  }
  // Session-like records nest the person under user, so their ids lie one level deep in all three
  // parts.
  if ("user" in person) {
    const { user, organization, workspace } = person
    return { id: user.id, organizationId: organization.id, workspaceId: workspace.id }
  }
  // Already in the wanted form: the same object goes back, not a copy.
  if ("organizationId" in person) return person
  throw new Error("This record does not say who somebody is and where at work")
}
