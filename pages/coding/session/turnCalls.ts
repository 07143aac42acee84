/*
 * Turns the session procedures of the contract into plain functions that return promises. Each
 * call builds a new mutation in the mutation cache of the shared query client and executes it at
 * once, so a caller needs no hook. The types of input and answer are looked up in the contract by
 * the procedure's name, which ties each function to its own schema.
 */
import type { z } from "zod"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeProcedures } from "../../service/code-procedures/index.ts"
import { queryClient, readRetryDelayMs, shouldRetryRead } from "../../service/query/index.ts"

type Routes = CodeContract["sessions"]
type CallName =
  | "sendMessage"
  | "steerMessage"
  | "enqueueMessage"
  | "replaceQueuedMessage"
  | "saveQueuedMessageEdit"
  | "cancelQueuedMessageEdit"
  | "steerQueuedMessage"
  | "removeQueuedMessage"
  | "resumeQueue"
  | "interrupt"
  | "respondToCallback"

export type TurnInput<Name extends keyof Routes> = z.input<Routes[Name]["input"]>
export type TurnAnswer<Name extends keyof Routes> = z.output<Routes[Name]["output"]>

/** What the service is asked about the turns of a session. */
export type TurnCalls = {
  readonly [Name in CallName]: (input: TurnInput<Name>) => Promise<TurnAnswer<Name>>
}

export function createTurnCalls({ sessions }: CodeProcedures): TurnCalls {
  const call =
    <Name extends CallName>(name: Name) =>
    (input: TurnInput<Name>): Promise<TurnAnswer<Name>> => {
      // An input without `idempotencyKey` spreads `false`, which adds nothing, so no retry is set
      // here for it: asking again could do the same thing twice.
      const mutation = queryClient.getMutationCache().build(queryClient, {
        ...(sessions[name].mutationOptions() as object),
        // The service does once what has a key, however often it is asked.
        ...("idempotencyKey" in input && { retry: shouldRetryRead, retryDelay: readRetryDelayMs })
      })
      // The options were widened to `object` above, so the type of the answer has to be stated
      // again.
      return mutation.execute(input) as Promise<TurnAnswer<Name>>
    }
  return {
    sendMessage: call("sendMessage"),
    steerMessage: call("steerMessage"),
    enqueueMessage: call("enqueueMessage"),
    replaceQueuedMessage: call("replaceQueuedMessage"),
    saveQueuedMessageEdit: call("saveQueuedMessageEdit"),
    cancelQueuedMessageEdit: call("cancelQueuedMessageEdit"),
    steerQueuedMessage: call("steerQueuedMessage"),
    removeQueuedMessage: call("removeQueuedMessage"),
    resumeQueue: call("resumeQueue"),
    interrupt: call("interrupt"),
    respondToCallback: call("respondToCallback")
  }
}
