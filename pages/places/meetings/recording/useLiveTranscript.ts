import { useEffect, useMemo, useState } from "react"
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { onEvents, useRpcRuntime } from "../../../base/rpc/index.ts"

const REFRESH_MS = 200

const noNames: Readonly<Record<string, string>> = {}

/**
 * What has been said so far in a meeting that this computer records, or has not saved yet. Only what has changed is
 * asked for, and all other entries stay the same objects.
 */
export function useLiveTranscript(
  meetingId: string,
  speakerNames = noNames
): readonly TranscriptEntry[] {
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const [entries, setEntries] = useState<readonly TranscriptEntry[]>([])
  useEffect(() => {
    let from = Number.POSITIVE_INFINITY
    let timer: ReturnType<typeof setTimeout> | null = null
    let isFollowed = true
    const refreshSoon = (changedFrom: number) => {
      from = Math.min(from, changedFrom)
      timer ??= setTimeout(() => void refreshDesktopLiveTranscript(), REFRESH_MS)
    }
    const refreshDesktopLiveTranscript = async () => {
      const asked = from
      from = Number.POSITIVE_INFINITY
      const changed = await valueOrThrow(
        runtime.command("recording.transcript", { meetingId, from: asked })
      ).catch(() => null)
      if (!isFollowed) return
      // One question at a time: an older answer must not come last.
      timer = null
      if (changed) setEntries((known) => [...known.slice(0, asked), ...changed.map(toEntry)])
      if (!changed || from < Number.POSITIVE_INFINITY) refreshSoon(changed ? from : asked)
    }
    refreshSoon(0)
    const stop = onEvents(runtime.subscription("recording.events"), (event) => {
      if ("from" in event) refreshSoon(event.from)
    })
    return () => {
      isFollowed = false
      stop()
      if (timer) clearTimeout(timer)
    }
  }, [runtime, meetingId])
  const addName = useMemo(() => createNaming(speakerNames), [speakerNames])
  return useMemo(() => entries.map(addName), [entries, addName])
}

const toEntry = ({ speakerKey, text, startTime }: LiveTranscriptSegment): TranscriptEntry => ({
  speakerId: speakerKey,
  speakerName: null,
  content: text,
  startTime,
  endTime: startTime
})

/** The same entry always gives the same named one. */
function createNaming(speakerNames: Readonly<Record<string, string>>) {
  const named = new WeakMap<TranscriptEntry, TranscriptEntry>()
  return (entry: TranscriptEntry): TranscriptEntry => {
    const speakerName = speakerNames[entry.speakerId]
    if (!speakerName) return entry
    const known = named.get(entry) ?? { ...entry, speakerName }
    named.set(entry, known)
    return known
  }
}
