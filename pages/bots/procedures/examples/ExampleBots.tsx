/*
 * Gives everything inside it a tRPC client that answers from plain functions instead of the
 * network. Its single link looks up the path of a call in `answers`, while the procedures and
 * their keys are built as for the real client.
 */
import { createTRPCClient, TRPCClientError } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { useState, type ReactNode } from "react"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { createDadiVudProcedures } from "../createDadiVudProcedures.ts"
import { DadiVudContext } from "../useDadiVudTRPC.ts"

/** What the bots' service answers, by the names of its procedures. */
export type BotAnswers = Readonly<Record<string, (input: never) => unknown>>

/** Whatever stands inside asks this service. */
export function ExampleBots({
  answers,
  children
}: {
  readonly answers: BotAnswers
  readonly children: ReactNode
}) {
  // Client and procedures stay the same through all renders. `answers` is read in the first one
  // alone, so passing others later changes nothing.
  const [value] = useState(() => {
    const client = createExampleClient(answers)
    return { client, procedures: createDadiVudProcedures(client) }
  })
  return <DadiVudContext value={value}>{children}</DadiVudContext>
}

const createExampleClient = (answers: BotAnswers) =>
  createTRPCClient<BotRouter>({
    links: [
      () =>
        ({ op: { path, input } }) =>
          observable((observer) => {
            // Being async, it turns a missing answer, a throw and a rejected promise alike into
            // one rejection, which reaches the caller as a TRPCClientError.
            const answer = async () => {
              const answerCall = answers[path]
              if (!answerCall) throw new Error(`Nobody answers ${path}`)
              observer.next({ result: { type: "data", data: await answerCall(input as never) } })
              observer.complete()
            }
            answer().catch((cause: Error) => observer.error(TRPCClientError.from(cause)))
          })
    ]
  })
