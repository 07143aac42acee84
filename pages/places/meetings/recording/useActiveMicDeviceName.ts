import { useMemo } from "react"
import type { Microphone, RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { useRpcRuntime, useSnapshotWhile } from "../../../base/rpc/index.ts"

/** What can be heard with, what was chosen, and what is in use. Null before that is known. */
export function useMeetingMicrophone(): Microphone | null {
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const store = useMemo(() => runtime.subscription("recording.microphone"), [runtime])
  const snapshot = useSnapshotWhile(store, true)
  return snapshot.status === "ready" ? snapshot.value : null
}

/** Null while nothing listens. */
export const useActiveMicDeviceName = (): string | null => useMeetingMicrophone()?.active ?? null
