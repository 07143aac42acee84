import { useEffect } from "react"
import { browserWakeSignal } from "../../../base/wake/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

/** Once the app has nothing else to do, and when the network is back: saves what its last run could not. */
export function useSendUnsaved(): void {
  const { session } = useAuthenticatedSession()
  useEffect(() => {
    const send = async () => (await import("./sendUnsaved.ts")).sendUnsaved(session)
    let idle = 0
    const sendSoon = (): void => {
      cancelIdleCallback(idle)
      idle = requestIdleCallback(() => void send().catch(() => {}))
    }
    sendSoon()
    const stopListening = browserWakeSignal(sendSoon)
    return () => {
      stopListening()
      cancelIdleCallback(idle)
    }
  }, [session])
}
