import { useEffect, useState } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"

/** Whether a code session on this machine has something new, or waits for an answer. */
export function useHasUnseenLocalCodeSessions(): boolean {
  const { desktopApi } = useDesktop()
  const [hasUnseen, setHasUnseen] = useState(false)
  useEffect(() => desktopApi?.subscribeHasUnseenCodeSessions(setHasUnseen), [desktopApi])
  return hasUnseen
}
