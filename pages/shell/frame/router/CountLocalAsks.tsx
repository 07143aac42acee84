import { useEffect, useState } from "react"
import { ipc, onValues } from "../../../base/rpc/index.ts"
import { LatePendingAsksSync } from "../../../parts/inbox/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"

/** For the number on the app's icon, where the user wants it to count what agents ask. */
export function CountLocalAsks() {
  const { value: canCode } = useAppSetting("codeTabEnabled")
  const [isWanted, setWanted] = useState(false)
  /** Then it also has to take the number away. */
  const [wasWanted, setWasWanted] = useState(false)
  useEffect(
    () =>
      onValues(ipc.subscription("notifications.settings"), ({ dockBadgeMode }) => {
        const counts = dockBadgeMode === "asks"
        setWanted(counts)
        if (counts) setWasWanted(true)
      }),
    []
  )
  return wasWanted ? <LatePendingAsksSync enabled={canCode && isWanted} /> : null
}
