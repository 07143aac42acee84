import type {
  TRPCBuiltRouter,
  TRPCMutationProcedure,
  TRPCQueryProcedure,
  TRPCSubscriptionProcedure
} from "@trpc/server"
import type { z } from "zod"
import type { router } from "./procedures.ts"
import type { ServiceRoute } from "./route.ts"

interface Definition<Input extends z.ZodType, Output> {
  readonly input: z.input<Input>
  readonly output: Output
  readonly meta: unknown
}

/** What a client gets of an event. It names the last `id` when it subscribes again. */
export interface TrackedEvent<Data> {
  readonly id: string
  readonly data: Data
}

type ProcedureOf<Route> =
  Route extends ServiceRoute<infer Kind, infer Input, infer Output>
    ? {
        readonly query: TRPCQueryProcedure<Definition<Input, z.output<Output>>>
        readonly mutation: TRPCMutationProcedure<Definition<Input, z.output<Output>>>
        readonly subscription: TRPCSubscriptionProcedure<
          Definition<Input, AsyncIterable<TrackedEvent<z.output<Output>>>>
        >
      }[Kind]
    : never

type ProceduresOf<Routes> = { [Name in keyof Routes]: ProcedureOf<Routes[Name]> }

type RootTypes = ReturnType<typeof router>["_def"]["_config"]["$types"]

/** A contract, by group and name, as a router that clients can be typed with, whoever serves it. */
export type ContractRouter<Contract> = TRPCBuiltRouter<
  RootTypes,
  { [Group in keyof Contract]: ProceduresOf<Contract[Group]> }
>
