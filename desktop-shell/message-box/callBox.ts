import type { ProtocolSession } from "../browser/Protocol.ts"
import { ignore } from "../pages/PageTargets.ts"

/** The value of an expression in a box, once it settles. Null when the user closes the window. */
export async function callBox<Value>(
  session: ProtocolSession,
  expression: string
): Promise<Value | null> {
  const call = { expression, awaitPromise: true, returnByValue: true }
  const answer = await session.send("Runtime.evaluate", call).catch(ignore)
  if (answer?.exceptionDetails) throw new Error(answer.exceptionDetails.exception?.description)
  return (answer?.result.value as Value | null | undefined) ?? null
}
