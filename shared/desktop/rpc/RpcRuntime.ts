import type { Rpc, RpcGroup, RpcSchema } from "effect/rpc"

/** How one command ended: with its value, or with a failure that its procedure declares. */
export type CommandResult<Value, Failure> =
  | { readonly ok: true; readonly value: Value }
  | { readonly ok: false; readonly error: Failure }

export type SubscriptionSnapshot<Value> =
  | { readonly status: "loading" }
  /** A stale value is the last one known; the main process may have another by now. */
  | { readonly status: "ready"; readonly value: Value; readonly stale: boolean }
  | { readonly status: "failed"; readonly error: unknown }

/** What a page knows of one subscription. It is followed while somebody listens or waits. */
export interface SubscriptionStore<Value> {
  /** The same object until something changes. */
  readonly getSnapshot: () => SubscriptionSnapshot<Value>
  readonly subscribe: (listener: () => void) => () => void
  /** Settles when the store first leaves "loading". */
  readonly ready: () => Promise<void>
}

/** One of several subscriptions that a page reads as one. */
export type SubscriptionPart<Value> =
  | { readonly status: "ready"; readonly value: Value }
  | { readonly status: "failed"; readonly error: unknown }

/** A page's client of a group. One that knows more procedures fits wherever fewer are asked for. */
export type RpcRuntime<Group> = RuntimeOf<
  CommandsOf<RpcGroup.Rpcs<Group>>,
  SubscriptionsOf<RpcGroup.Rpcs<Group>>
>

/** The same by what it can run and follow, for code that works with any group. */
export interface RuntimeOf<out KnownCommands extends Commands, out Known extends Subscriptions> {
  /** Rejects when the main process cannot be asked, or broke off without a result. */
  command<Tag extends keyof KnownCommands>(
    tag: Tag,
    ...payload: KnownCommands[Tag]["payload"]
  ): Promise<KnownCommands[Tag]["result"]>
  subscription<Tag extends keyof Known>(
    tag: Tag,
    ...payload: Known[Tag]["payload"]
  ): SubscriptionStore<Known[Tag]["value"]>
  /** One part for each payload, in their order. */
  subscriptions<Tag extends keyof Known>(
    tag: Tag,
    payloads: readonly Known[Tag]["payload"][0][]
  ): SubscriptionStore<readonly SubscriptionPart<Known[Tag]["value"]>[]>
}

/** By tag, what each command takes and gives. */
export type Commands = Readonly<
  Record<string, { payload: readonly [payload?: unknown]; result: CommandResult<unknown, unknown> }>
>

/** By tag, what each subscription takes and tells. */
export type Subscriptions = Readonly<
  Record<string, { payload: readonly [payload?: unknown]; value: unknown }>
>

type CommandsOf<Rpcs extends Rpc.Any> = {
  readonly [Procedure in Rpcs as IsStream<Procedure> extends true ? never : Procedure["_tag"]]: {
    readonly payload: PayloadArguments<Rpc.Payload<Procedure>>
    readonly result: CommandResult<Rpc.Success<Procedure>, Rpc.Error<Procedure>>
  }
}

type SubscriptionsOf<Rpcs extends Rpc.Any> = {
  readonly [Procedure in Rpcs as IsStream<Procedure> extends true ? Procedure["_tag"] : never]: {
    readonly payload: PayloadArguments<Rpc.Payload<Procedure>>
    readonly value: Rpc.SuccessChunk<Procedure>
  }
}

type IsStream<Procedure> =
  Rpc.SuccessSchema<Procedure> extends RpcSchema.Stream<infer _Value, infer _Failure> ? true : false

/** A procedure without payload is called with its tag alone. */
type PayloadArguments<Payload> = [void] extends [Payload]
  ? readonly [payload?: undefined]
  : readonly [payload: Payload]
