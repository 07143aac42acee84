import { Schema } from "effect"
import { isSameAccount } from "../account/index.ts"

/** Who has shared folders, and where in the service. Nobody else finds them. */
export const FolderAccessOwner = Schema.Struct({
  organizationId: Schema.String,
  workspaceId: Schema.String,
  userId: Schema.String
})
export type FolderAccessOwner = typeof FolderAccessOwner.Type

export const isSameOwner: (left: FolderAccessOwner, right: FolderAccessOwner) => boolean =
  isSameAccount
