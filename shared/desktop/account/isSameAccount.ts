import type { AccountIdentity } from "./rpc.ts"

/** The same person in the same workspace. */
export const isSameAccount = (one: AccountIdentity, other: AccountIdentity): boolean =>
  one.organizationId === other.organizationId &&
  one.workspaceId === other.workspaceId &&
  one.userId === other.userId
