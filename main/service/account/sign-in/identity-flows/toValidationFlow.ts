import { handleFlowError, isResponseError } from "@ory/client-fetch"
import { identityFlow, type IdentityFlow } from "./identityFlow.ts"
import { readBody } from "./readBody.ts"

type Verdict = { readonly body: unknown } | "restart" | "redirect"

/**
 * The flow as it came back because the service refused what was typed; null when there is nothing to
 * show. Fails with the error itself when the flow cannot go on, and for everything that is no refusal.
 */
export async function toValidationFlow(error: unknown): Promise<IdentityFlow | null> {
  if (isResponseError(error)) {
    if (error.response.status === 410) throw error
    const body = await readBody(error.response)
    const { success, data } = identityFlow.safeParse(body)
    if (success) return data
  }
  const verdict = await judge(error)
  if (verdict === "restart") throw error
  return verdict === "redirect" || verdict === null ? null : identityFlow.parse(verdict.body)
}

/** As the identity service's client sees it. */
async function judge(error: unknown): Promise<Verdict | null> {
  const verdicts: Verdict[] = []
  try {
    await handleFlowError({
      onRestartFlow: () => void verdicts.push("restart"),
      onValidationError: (body: unknown) => void verdicts.push({ body }),
      onRedirect: () => void verdicts.push("redirect")
    })(error)
  } catch {
    // The client's error says less than the first one.
    throw error
  }
  return verdicts[0] ?? null
}
