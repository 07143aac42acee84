/*
 * Mirrors the desktop's reports about the code service in React state; without a desktop API
 * nothing subscribes, and it stays true.
 */
import { useEffect, useState } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"

/** True until the main process says otherwise. */
export function useIsCodeCloudReachable(): boolean {
  const { desktopApi } = useDesktop()
  const [isReachable, setIsReachable] = useState(true)
  useEffect(() => desktopApi?.subscribeCodeCloudReachable(setIsReachable), [desktopApi])
  return isReachable
}
