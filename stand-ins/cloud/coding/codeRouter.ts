import { tracked, type AnyTRPCProcedure } from "@trpc/server"
import type { z } from "zod"
import { codeContract, type CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeRouter, TrackedEvent } from "#shared/service/code/routes/CodeRouter.ts"
import type { CodeRoute } from "#shared/service/code/routes/route.ts"
import { procedure, router } from "#shared/service/procedures.ts"

type Handler<Route> =
  Route extends CodeRoute<infer Kind, infer Input, infer Output>
    ? Kind extends "subscription"
      ? (input: z.output<Input>, gone: AbortSignal) => AsyncIterable<TrackedEvent<z.input<Output>>>
      : (input: z.output<Input>) => z.input<Output> | Promise<z.input<Output>>
    : never

/** What answers the routes of one group. */
export type Handlers<Group extends keyof CodeContract> = {
  readonly [Name in keyof CodeContract[Group]]: Handler<CodeContract[Group][Name]>
}
export type CodeHandlers = { readonly [Group in keyof CodeContract]: Handlers<Group> }

type AnyHandler = (input: unknown, gone?: AbortSignal) => unknown
type Tree<Leaf> = Readonly<Record<string, Readonly<Record<string, Leaf>>>>

/** Serves the whole contract. `prepare` runs before each answer. */
export function codeRouter(handlers: CodeHandlers, prepare: () => void): CodeRouter {
  const answers = handlers as unknown as Tree<AnyHandler>
  const groups = Object.entries(codeContract as Tree<CodeRoute>).map(([group, routes]) => {
    const procedures = Object.entries(routes).map(([name, route]) => {
      const answer = answers[group]![name]!
      return [name, serve(route, answer, prepare)] as const
    })
    return [group, Object.fromEntries(procedures)] as const
  })
  return router(Object.fromEntries(groups)) as unknown as CodeRouter
}

function serve(
  { kind, input: inputSchema, output }: CodeRoute,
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
    prepare()
    const gone = signal ?? new AbortController().signal
    for await (const { id, data } of answer(input, gone) as AsyncIterable<TrackedEvent<unknown>>) {
      yield tracked(id, output.parse(data))
    }
  })
}
