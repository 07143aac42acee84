import type { AlertAnswer, AlertRpcs } from "#shared/desktop/alerts/rpc.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../base/rpc/index.ts"
import { AlertApp } from "./AlertApp.tsx"

/** Shows what the main process has to say, and gives it the answer. */
export function AlertWindow() {
  const runtime = useRpcRuntime<typeof AlertRpcs>()
  const alert = useSuspenseSubscription(runtime, "alert.card")
  return (
    <AlertApp
      alert={alert}
      onAnswer={(answer: AlertAnswer) => void runtime.command("alert.respond", answer)}
    />
  )
}
