import { useMemo } from "react"
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { useDesktop, valueOrThrow } from "../../base/desktop-api/index.ts"
import { useRpcRuntime } from "../../base/rpc/index.ts"

export interface MeetingDiagnosticsAccess {
  /** Null for a meeting that this computer has not recorded, or no longer remembers. */
  readonly getMeetingDiagnostics: (
    meetingId: string
  ) => Promise<Readonly<Record<string, unknown>> | null>
  readonly appVersion: string
  readonly isDevBuild: boolean
}

/** What happened while this computer recorded a meeting. Null in a plain browser. */
export function useMeetingDiagnostics(): MeetingDiagnosticsAccess | null {
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const { desktopApi } = useDesktop()
  return useMemo(
    () =>
      desktopApi && {
        getMeetingDiagnostics: (meetingId) =>
          valueOrThrow(runtime.command("recording.diagnostics", { meetingId })),
        appVersion: desktopApi.version,
        isDevBuild: desktopApi.isDev
      },
    [runtime, desktopApi]
  )
}
