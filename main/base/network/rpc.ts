/*
 * Builds the handlers of the network group, bound to the one session passed in.
 */
import { Effect } from "effect"
import type { Session } from "#desktop-shell"
import { NetworkRpcs } from "#shared/desktop/network/rpc.ts"

export const networkRpcs = (session: Session) =>
  NetworkRpcs.toLayer({
    "network.reconnect": () => Effect.sync(() => session.reconnect())
  })
