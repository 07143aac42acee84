import { useEffect, useState } from "react"
import type { LocalPluginPendingKind } from "#shared/records/local-plugins/LocalPlugin.ts"
import { ESTIMATE_CEILING, estimatedRingPercent } from "./estimatedRingPercent.ts"
import { ringStart } from "./ringStart.ts"

const ESTIMATE_TICK_MS = 500

/** How full the ring of a plugin is that is on its way. Another `pending` is another ring. */
export function useRingPercent(
  pending: LocalPluginPendingKind,
  pluginKey: string,
  progress: number | null
): number {
  const [start] = useState(() => ringStart(pluginKey, pending))
  const [now, setNow] = useState(Date.now)
  const percent = estimatedRingPercent({ kind: pending, progress, elapsedMs: now - start })
  const isMoving = percent < ESTIMATE_CEILING
  useEffect(() => {
    const timer = isMoving ? setInterval(() => setNow(Date.now()), ESTIMATE_TICK_MS) : undefined
    return () => clearInterval(timer)
  }, [isMoving])
  return percent
}
