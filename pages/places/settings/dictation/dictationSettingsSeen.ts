import { useCallback, useMemo } from "react"
import type { DictationSettingsRpcs } from "#shared/desktop/dictation/rpc.ts"
import { useRpcRuntime, useSnapshotWhile } from "../../../base/rpc/index.ts"

/** True until it is known: nothing is called new that may not be. */
export function useIsDictationSettingsSeen(): boolean {
  const runtime = useRpcRuntime<typeof DictationSettingsRpcs>()
  const store = useMemo(() => runtime.subscription("dictationSettings.seen"), [runtime])
  const snapshot = useSnapshotWhile(store, true)
  return snapshot.status !== "ready" || snapshot.value
}

export function useMarkDictationSettingsSeen(): () => void {
  const runtime = useRpcRuntime<typeof DictationSettingsRpcs>()
  // If it fails, they are marked the next time.
  return useCallback(
    () => void runtime.command("dictationSettings.markSeen").catch(() => {}),
    [runtime]
  )
}
