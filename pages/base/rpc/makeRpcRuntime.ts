/*
 * Turns a tag and a payload into a command's promise or a subscription's store, over one
 * connection opened on demand. Both go through reach, which first makes sure that the tag's
 * procedure is known and then hands out the shared connection. A command sends a single request,
 * while a subscription leaves connecting, and connecting again, to followSubscription.
 */
import type { Rpc, RpcGroup } from "effect/rpc"
import type { CommandResult, RpcPort, RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { followSubscription } from "./followSubscription.ts"
import { joinStores } from "./joinStores.ts"
import { PortConnection } from "./PortConnection.ts"
import { SubscriptionState } from "./SubscriptionState.ts"

export type RpcDiagnostic =
  | { readonly type: "connection.failed"; readonly error: unknown }
  | { readonly type: "subscription.failed"; readonly tag: string; readonly error: unknown }

export interface RpcRuntimeOptions<Whole> {
  /** Gives a new port. Asked only when a command or a subscription needs one. */
  readonly connect: () => Promise<RpcPort>
  readonly onDiagnostic?: (diagnostic: RpcDiagnostic) => void
  /** Closes the port while nothing uses it. */
  readonly closeWhenIdle?: boolean
  /** Brings the group with all procedures, once somebody asks for one that is not there. */
  readonly loadWhole?: (() => Promise<Whole>) | undefined
}

/** A page's client of a group. All its commands and subscriptions share one port. */
export function makeRpcRuntime<Group extends RpcGroup.Any, Whole extends RpcGroup.Any = Group>(
  group: Group,
  { connect, onDiagnostic = () => {}, closeWhenIdle = false, loadWhole }: RpcRuntimeOptions<Whole>
): RpcRuntime<Whole> {
  let procedures = readProcedures(group)
  // The promise is kept, not its result, so that calls made while the port is still opening share
  // it.
  let connection: Promise<PortConnection> | null = null

  const forgetConnection = (): void => {
    connection = null
  }
  const openConnection = async (): Promise<PortConnection> => {
    try {
      return new PortConnection(await connect(), closeWhenIdle, forgetConnection)
    } catch (error) {
      // Otherwise the rejected promise would stay, and each later call would fail without another
      // try.
      forgetConnection()
      onDiagnostic({ type: "connection.failed", error })
      throw error
    }
  }
  const shareConnection = () => (connection ??= openConnection())

  const reach = async (tag: string): Promise<PortConnection> => {
    // Awaited before the connection, so that the lookups by tag after reach see the whole group.
    if (loadWhole && !procedures.has(tag)) procedures = readProcedures(await loadWhole())
    return shareConnection()
  }

  const command = async (tag: string, payload?: unknown) => {
    const connection = await reach(tag)
    return new Promise<CommandResult<unknown, unknown>>((resolve, reject) => {
      // A failure that comes as the procedure's result resolves, with ok false; a connect that
      // fails or a request that breaks off rejects.
      const reply = { onValue: () => {}, onEnd: resolve, onBreak: reject }
      connection.request(procedures.get(tag)!, payload, reply)
    })
  }
  const subscription = (tag: string, payload?: unknown) => {
    // Looked up late, since reach may replace the procedures after this call.
    const findProcedure = () => procedures.get(tag)!
    const request = { tag, findProcedure, payload, connect: () => reach(tag), onDiagnostic }
    return new SubscriptionState((follower) => followSubscription(request, follower))
  }
  const subscriptions = (tag: string, payloads: readonly unknown[]) =>
    joinStores(payloads.map((payload) => subscription(tag, payload)))

  return { command, subscription, subscriptions } as unknown as RpcRuntime<Whole>
}

const readProcedures = (group: RpcGroup.Any) =>
  (group as unknown as RpcGroup.RpcGroup<Rpc.AnyWithProps>).requests
