import { Rpc, RpcGroup } from "effect/rpc"

/** The app's connections to the world. */
export class NetworkRpcs extends RpcGroup.make(
  /** Lets the next requests go over new connections, as after a change of the network. */
  Rpc.make("network.reconnect")
) {}
