import type { AppProvidedToolOutcome } from "#shared/records/app-provided-tools/index.ts"
import type { AppProvidedToolsApi } from "../../../parts/app-provided-tools/index.ts"
import type { AppCall } from "./AppCall.ts"
import { settleWithin } from "./settleWithin.ts"

/** No answer of an app is worth a longer wait. */
const RUN_LIMIT_MS = 60_000

export interface AppCallRequest {
  readonly call: AppCall
  readonly chatId: string | null
  /** The user has said yes to it. Some tools run without. */
  readonly isAllowed: boolean
  /** Aborted when the user does not want to wait any longer. */
  readonly signal: AbortSignal
}

/** Runs a call that is allowed. However that ends, the answer can go on with it. */
export async function runAppCall(
  api: AppProvidedToolsApi,
  { call: { runId, name, input }, chatId, isAllowed, signal }: AppCallRequest
): Promise<AppProvidedToolOutcome> {
  const request = { callbackId: runId, name, ...(chatId !== null && { chatId }) }
  const run = async () => {
    signal.throwIfAborted()
    if (isAllowed) await api.allowAppProvidedToolCall(request)
    return api.executeAppProvidedToolCallback({ ...request, arguments: input })
  }
  try {
    return { output: (await settleWithin(run(), RUN_LIMIT_MS, signal)) ?? null }
  } catch (error) {
    if (signal.aborted) return userWentOn
    const message = (error instanceof Error && error.message) || "The app has failed"
    return { error: { code: "client_tool_failed", message } }
  }
}

export const userWentOn: AppProvidedToolOutcome = {
  error: { code: "client_tool_unavailable", message: "The user wants an answer without it" }
}

export const userSaidNo = (reason = ""): AppProvidedToolOutcome => ({
  error: { code: "client_tool_denied", message: reason || "The user did not allow it" }
})
