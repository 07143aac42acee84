import { useEffect, useState } from "react"
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { onEvents, useRpcRuntime } from "../../../base/rpc/index.ts"

const REFRESH_MS = 200

/** What has been said so far in the meeting that this computer records. Only what has changed is asked for. */
export function useLiveTranscript(meetingId: string): readonly TranscriptEntry[] {
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const [entries, setEntries] = useState<readonly TranscriptEntry[]>([])
  useEffect(() => {
    let from = Number.POSITIVE_INFINITY
    let timer: ReturnType<typeof setTimeout> | undefined
    const refresh = async () => {
      const asked = from
      from = Number.POSITIVE_INFINITY
      timer = undefined
      const changed = await valueOrThrow(
        runtime.command("recording.transcript", { meetingId, from: asked })
      )
      setEntries((known) => [...known.slice(0, asked), ...changed.map(toEntry)])
    }
    const refreshSoon = (changedFrom: number) => {
      from = Math.min(from, changedFrom)
      // The next change brings what this one could not.
      timer ??= setTimeout(() => void refresh().catch(() => {}), REFRESH_MS)
    }
    refreshSoon(0)
    const stop = onEvents(runtime.subscription("recording.events"), (event) => {
      if ("from" in event) refreshSoon(event.from)
    })
    return () => {
      stop()
      clearTimeout(timer)
    }
  }, [runtime, meetingId])
  return entries
}

const toEntry = ({ speakerKey, text, startTime }: LiveTranscriptSegment): TranscriptEntry => ({
  speakerId: speakerKey,
  speakerName: null,
  content: text,
  startTime,
  endTime: startTime
})
