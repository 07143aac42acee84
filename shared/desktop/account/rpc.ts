import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { AuthCommand } from "./authCommands.ts"
import { AuthSnapshot } from "./authSnapshot.ts"

const AccountIdentity = Schema.Struct({
  organizationId: Schema.String,
  userId: Schema.String,
  workspaceId: Schema.String
})
/** Whose data the pages show. */
export type AccountIdentity = typeof AccountIdentity.Type

const KeyRingState = Schema.Literals([
  "ready",
  /** The last session waits for it. The system may ask its user to open it. */
  "opening",
  /** It does not keep the session of now, which ends with the app. */
  "absent"
])
/** How the system's store for keys is doing, by which sessions outlive the app. */
export type KeyRingState = typeof KeyRingState.Type

/** Signing in and out, and whose account it is. */
export class AuthRpcs extends RpcGroup.make(
  Rpc.make("auth.send", { payload: AuthCommand }),
  /** Tells nothing before it is known whether somebody is signed in. */
  Rpc.make("auth.snapshot", { success: AuthSnapshot, stream: true }),
  Rpc.make("auth.keyRing", { success: KeyRingState, stream: true }),
  Rpc.make("auth.accountChanged", { payload: { identity: AccountIdentity } }),
  /** Puts the account's organizations into the snapshot. */
  Rpc.make("auth.chooseOrganization"),
  Rpc.make("auth.selectOrganization", { payload: { organizationId: Schema.String } }),
  /** The service wants this account's requests at another address. */
  Rpc.make("auth.requestMisdirected")
) {}
