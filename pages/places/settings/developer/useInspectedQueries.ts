/*
 * Polls the main process for the queries it keeps, for as long as a component that uses the hook
 * is mounted, and gives the latest answer or failure as one value. The next request is timed only
 * after the last one has settled, so a slow answer delays the polling instead of piling requests
 * up. A failure doesn't end it either: it is shown, and the next try follows.
 */
import { useEffect, useState } from "react"
import type { InspectedQuery, QuerySyncRpcs } from "#shared/desktop/query-sync/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

export type Inspection =
  | { readonly status: "ready"; readonly keys: readonly InspectedQuery[] }
  | { readonly status: "failed"; readonly message: string }

const inspectionPauseMs = 1000

/** What the main process keeps of the service's data, asked again a moment after each answer. */
export function useInspectedQueries(): Inspection | null {
  const runtime = useRpcRuntime<typeof QuerySyncRpcs>()
  const [inspection, setInspection] = useState<Inspection | null>(null)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    let isShown = true
    const inspect = async () => {
      const next = await runtime.command("querySync.inspect").then(
        (result): Inspection =>
          result.ok
            ? { status: "ready", keys: result.value }
            : { status: "failed", message: String(result.error) },
        (cause): Inspection => ({ status: "failed", message: String(cause) })
      )
      // An answer that arrives after the cleanup must not set state, nor start a timer that
      // `clearTimeout` has already missed.
      if (!isShown) return
      setInspection(next)
      timer = setTimeout(() => void inspect(), inspectionPauseMs)
    }
    void inspect()
    return () => {
      isShown = false
      clearTimeout(timer)
    }
  }, [runtime])
  return inspection
}
