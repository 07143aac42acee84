/*
 * Replaces the link of the shared query client with one that looks up each call's path in a table
 * of answers. Each use starts from an empty cache.
 */
import { TRPCClientError } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import type { ProcedurePath } from "#shared/service/serviceRouter.ts"
import { installLink, queryClient } from "../../query/index.ts"

type Answers = Partial<Record<ProcedurePath, (input: never) => unknown>>

/** Answers the page's procedure calls in place of the service. Gives the calls, in their order. */
export function answerService(answers: Answers): readonly string[] {
  // Handed out before any call is made and filled afterwards, so a caller reads it live.
  const asked: string[] = []
  queryClient.clear()
  // Without this a failing answer would be asked for again before the error shows.
  queryClient.setDefaultOptions({ queries: { retry: false } })
  installLink(
    () =>
      ({ op: { path, input } }) =>
        observable((observer) => {
          asked.push(input === undefined ? path : `${path} ${JSON.stringify(input)}`)
          const answer = async () => {
            const answerCall = answers[path as ProcedurePath]
            // Thrown inside the async function, so it reaches the page as a failed call.
            if (!answerCall) throw new Error(`Nobody answers ${path}`)
            const data = await answerCall(input as never)
            observer.next({ result: { type: "data", data } })
            observer.complete()
          }
          answer().catch((cause: Error) => observer.error(TRPCClientError.from(cause)))
        })
  )
  return asked
}
