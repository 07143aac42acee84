import { useEffect } from "react"
import type { PendingAsksState } from "#shared/desktop/notifications/rpc.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useWaitingLocalAsks } from "./pendingAsks.ts"

/** Tells the desktop how many asks its icon may count. Null outside of the desktop. */
export const useDesktopPendingAsksBadge = (): ((state: PendingAsksState) => void) | null =>
  useDesktop().desktopApi?.setPendingAsksBadge ?? null

export interface DesktopPendingAsksSyncProps {
  /** Whether the user wants to have them counted, and can code. */
  readonly enabled: boolean
}

/** Keeps the number on the app's icon current, whatever page is open. */
export function DesktopPendingAsksSync({ enabled }: DesktopPendingAsksSyncProps) {
  const push = useDesktopPendingAsksBadge()
  useEffect(() => {
    if (!enabled) push?.({ active: false })
  }, [enabled, push])
  return enabled && push ? <DesktopPendingAsksActiveSync push={push} /> : null
}

function DesktopPendingAsksActiveSync({
  push
}: {
  readonly push: (state: PendingAsksState) => void
}) {
  const { list, open } = useWaitingLocalAsks()
  const isUnknown = list.isError && open === null
  const count = open?.length ?? null
  useEffect(() => {
    push(isUnknown ? { active: false } : { active: true, count })
  }, [count, isUnknown, push])
  return null
}
