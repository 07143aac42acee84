import { useEffect } from "react"
import { useAccountId } from "../../../../service/account/index.ts"

/** Once the app has nothing else to do: saves what its last run could not. */
export function useSendUnsavedAgents(): void {
  const accountId = useAccountId()
  useEffect(() => {
    const send = async () => (await import("./sendUnsavedAgents.ts")).sendUnsavedAgents(accountId)
    const idle = requestIdleCallback(() => void send().catch(() => {}))
    return () => cancelIdleCallback(idle)
  }, [accountId])
}
