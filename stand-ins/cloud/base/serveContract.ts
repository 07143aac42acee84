/*
 * Turns a contract and its handlers into a tRPC router of the same shape. serveContract walks the
 * groups and routes, pairs each route with the handler of the same names, and serve wraps the two
 * as a query, mutation or subscription. Input goes through the route's schema before the handler
 * has it, and output through its schema before it leaves.
 */
import { tracked, type AnyTRPCProcedure } from "@trpc/server"
import type { z } from "zod"
import type { ContractRouter, TrackedEvent } from "#shared/service/ContractRouter.ts"
import { createProcedures } from "#shared/service/procedures.ts"
import type { ServiceRoute } from "#shared/service/route.ts"

/**
 * Handlers get input as parsed and give output as it is before parsing, so schema defaults and
 * transforms are applied here, not by them.
 */
type Handler<Route> =
  Route extends ServiceRoute<infer Kind, infer Input, infer Output>
    ? Kind extends "subscription"
      ? (input: z.output<Input>, gone: AbortSignal) => AsyncIterable<TrackedEvent<z.input<Output>>>
      : (input: z.output<Input>) => z.input<Output> | Promise<z.input<Output>>
    : never

/** What answers the routes of one group. */
export type GroupHandlers<Routes> = { readonly [Name in keyof Routes]: Handler<Routes[Name]> }
export type ContractHandlers<Contract> = {
  readonly [Group in keyof Contract]: GroupHandlers<Contract[Group]>
}

type Procedures = ReturnType<typeof createProcedures>
type AnyHandler = (input: unknown, gone?: AbortSignal) => unknown
type Tree<Leaf> = Readonly<Record<string, Readonly<Record<string, Leaf>>>>

/** Serves a whole contract. `prepare` runs before each answer. */
export function serveContract<Contract extends Tree<ServiceRoute>>(
  contract: Contract,
  handlers: ContractHandlers<Contract>,
  prepare: () => void,
  { procedure, router }: Procedures = createProcedures()
): ContractRouter<Contract> {
  // Walking entries loses the type of the single route; the signature above has already matched
  // handlers to contract.
  const answers = handlers as unknown as Tree<AnyHandler>
  const groups = Object.entries(contract).map(([group, routes]) => {
    const procedures = Object.entries(routes).map(([name, route]) => {
      // Taken off its group and called bare, so a handler can't rely on `this`.
      const answer = answers[group]![name]!
      return [name, serve(procedure, route, answer, prepare)] as const
    })
    return [group, Object.fromEntries(procedures)] as const
  })
  return router(Object.fromEntries(groups)) as unknown as ContractRouter<Contract>
}

function serve(
  procedure: Procedures["procedure"],
  { kind, input: inputSchema, output }: ServiceRoute,
  answer: AnyHandler,
  prepare: () => void
): AnyTRPCProcedure {
  const checked = procedure.input(inputSchema)
  const reply = ({ input }: { readonly input: unknown }): unknown => {
    prepare()
    return answer(input)
  }
  if (kind === "query") return checked.output(output).query(reply)
  if (kind === "mutation") return checked.output(output).mutation(reply)
  return checked.subscription(async function* ({ input, signal }) {
    // Runs once as the subscription starts, not before each event.
    prepare()
    // Without a signal from tRPC, the handler gets one that never aborts.
    const gone = signal ?? new AbortController().signal
    for await (const { id, data } of answer(input, gone) as AsyncIterable<TrackedEvent<unknown>>) {
      // Events are parsed one by one here, as this branch sets no output schema on the procedure.
      // The id lets a client that reconnects say what it had last.
      yield tracked(id, output.parse(data))
    }
  })
}
