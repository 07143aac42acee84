import { useEffect, useState } from "react"
import type { NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

export interface InstalledWebLinkApp {
  readonly id: string
  readonly name: string
}

/** The installed programs that can open links of their own websites; null until they are known. */
export function useWebLinkApps(): readonly InstalledWebLinkApp[] | null {
  const runtime = useRpcRuntime<typeof NavigationRpcs>()
  const [apps, setApps] = useState<readonly InstalledWebLinkApp[] | null>(null)
  useEffect(() => {
    let isCurrent = true
    runtime.command("navigation.webLinkApps").then(
      (result) => isCurrent && result.ok && setApps(result.value),
      () => {}
    )
    return () => {
      isCurrent = false
    }
  }, [runtime])
  return apps
}
