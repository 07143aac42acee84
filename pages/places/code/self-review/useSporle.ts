import { useEffect, useState } from "react"
import type { SporleState } from "#shared/desktop/self-review/rpc.ts"
import { useDesktop, type PageDesktopAPI } from "../../../base/desktop-api/index.ts"

export interface Sporle {
  /** Null until the main process has told it. */
  readonly state: SporleState | null
  readonly startRun: PageDesktopAPI["startSporleRun"]
  readonly rateFinding: PageDesktopAPI["rateSporleFinding"]
}

/** Looks back at one's own work with agents. Null where no desktop does it. */
export function useSporle(): Sporle | null {
  const { subscribeSporle, startSporleRun, rateSporleFinding } =
    useDesktop().desktopApi ?? ({} as Partial<PageDesktopAPI>)
  const [state, setState] = useState<SporleState | null>(null)
  useEffect(() => subscribeSporle?.(setState), [subscribeSporle])
  if (!subscribeSporle || !startSporleRun || !rateSporleFinding) return null
  return { state, startRun: startSporleRun, rateFinding: rateSporleFinding }
}
