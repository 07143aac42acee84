/*
 * Gives the three server commands as plain functions that send through the RPC runtime and resolve
 * to the bare value of the reply. They hold no state, so several hooks can use them side by side.
 */
import { useMemo } from "react"
import type { ServerCheck, ServerRpcs, ServerUseOutcome } from "#shared/desktop/server/rpc.ts"
import { valueOf } from "../../../../base/desktop-api/index.ts"
import { useRpcRuntime } from "../../../../base/rpc/index.ts"

export interface ServerChoiceCommands {
  /** `input` as it was typed. */
  readonly checkServer: (input: string) => Promise<ServerCheck>
  readonly switchServer: (wendleURL: string) => Promise<ServerUseOutcome>
  readonly dismissSuggestion: () => Promise<void>
}

/** Each rejects when the main process fails or cannot be asked. */
export function useServerChoiceCommands(): ServerChoiceCommands {
  const runtime = useRpcRuntime<typeof ServerRpcs>()
  // The functions stay the same from render to render until the runtime changes, so they can stand
  // in dependency lists.
  return useMemo(
    () => ({
      checkServer: (input) => valueOf(runtime.command("server.check", { input })),
      switchServer: (wendleURL) => valueOf(runtime.command("server.use", { wendleURL })),
      dismissSuggestion: () => valueOf(runtime.command("server.dismissSuggestion"))
    }),
    [runtime]
  )
}
