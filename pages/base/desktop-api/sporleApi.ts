import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import type {
  SporleRating,
  SporleRpcs,
  SporleRunRejected,
  SporleState
} from "#shared/desktop/self-review/rpc.ts"
import { onValues } from "../rpc/index.ts"
import type { Subscribe } from "./shortcutSubscriptions.ts"

/** Looks back at one's own work with agents. Nothing here rejects. */
export function sporleApi(ipc: RpcRuntime<typeof SporleRpcs>) {
  const subscribeSporle: Subscribe<SporleState> = (listener) =>
    onValues(ipc.subscription("sporle.state"), listener)
  return {
    subscribeSporle,
    /** "started", or why not. "failed" when nobody could be asked. */
    async startSporleRun(): Promise<"started" | "failed" | SporleRunRejected["reason"]> {
      try {
        const result = await ipc.command("sporle.startRun")
        return result.ok ? "started" : result.error.reason
      } catch {
        return "failed"
      }
    },
    async rateSporleFinding(vote: SporleRating): Promise<"saved" | "failed"> {
      try {
        return (await ipc.command("sporle.rateFinding", vote)).ok ? "saved" : "failed"
      } catch {
        return "failed"
      }
    }
  }
}
