import type { Rpc, RpcGroup } from "effect/rpc"
import type { CommandResult, RpcPort, RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { followSubscription } from "./followSubscription.ts"
import { joinStores } from "./joinStores.ts"
import { PortConnection } from "./PortConnection.ts"
import { SubscriptionState } from "./SubscriptionState.ts"

export type RpcDiagnostic =
  | { readonly type: "connection.failed"; readonly error: unknown }
  | { readonly type: "subscription.failed"; readonly tag: string; readonly error: unknown }

export interface RpcRuntimeOptions {
  /** Gives a new port. Asked only when a command or a subscription needs one. */
  readonly connect: () => Promise<RpcPort>
  readonly onDiagnostic?: (diagnostic: RpcDiagnostic) => void
  /** Closes the port while nothing uses it. */
  readonly closeWhenIdle?: boolean
}

/** A page's client of a group. All its commands and subscriptions share one port. */
export function makeRpcRuntime<Group extends RpcGroup.Any>(
  group: Group,
  { connect, onDiagnostic = () => {}, closeWhenIdle = false }: RpcRuntimeOptions
): RpcRuntime<Group> {
  const { requests } = group as unknown as RpcGroup.RpcGroup<Rpc.AnyWithProps>
  let connection: Promise<PortConnection> | null = null

  const forgetConnection = (): void => {
    connection = null
  }
  const openConnection = async (): Promise<PortConnection> => {
    try {
      return new PortConnection(await connect(), closeWhenIdle, forgetConnection)
    } catch (error) {
      forgetConnection()
      onDiagnostic({ type: "connection.failed", error })
      throw error
    }
  }
  const shareConnection = () => (connection ??= openConnection())

  const command = async (tag: string, payload?: unknown) => {
    const connection = await shareConnection()
    return new Promise<CommandResult<unknown, unknown>>((resolve, reject) => {
      const reply = { onValue: () => {}, onEnd: resolve, onBreak: reject }
      connection.request(requests.get(tag)!, payload, reply)
    })
  }
  const subscription = (tag: string, payload?: unknown) => {
    const procedure = requests.get(tag)!
    const request = { tag, procedure, payload, connect: shareConnection, onDiagnostic }
    return new SubscriptionState((follower) => followSubscription(request, follower))
  }
  const subscriptions = (tag: string, payloads: readonly unknown[]) =>
    joinStores(payloads.map((payload) => subscription(tag, payload)))

  return { command, subscription, subscriptions } as unknown as RpcRuntime<Group>
}
