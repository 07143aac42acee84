import { Schema } from "effect"

/** Who has shared folders, and where in the service. Nobody else finds them. */
export const FolderAccessOwner = Schema.Struct({
  organizationId: Schema.String,
  workspaceId: Schema.String,
  userId: Schema.String
})
export type FolderAccessOwner = typeof FolderAccessOwner.Type

export const isSameOwner = (left: FolderAccessOwner, right: FolderAccessOwner): boolean =>
  left.organizationId === right.organizationId &&
  left.workspaceId === right.workspaceId &&
  left.userId === right.userId
