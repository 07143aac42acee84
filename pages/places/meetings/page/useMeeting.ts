import { useQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useState } from "react"
import type { MeetingDetails, MeetingStatus } from "#shared/records/meetings/meetingDetails.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { meetingChangesKey } from "../meetingChanges.ts"
import { meetingRead } from "../reads.ts"
import {
  followRegeneration,
  isSummaryToCome,
  type Regeneration
} from "../summary/summaryProgress.ts"

const REFRESH_MS = 2000
/** After that, people look again when they want to. */
const SUMMARY_TIMEOUT_MS = 5 * 60_000

/** People may talk for hours. */
const runningStatuses: ReadonlySet<MeetingStatus> = new Set(["joining", "recording"])
const RUNNING_REFRESH_MS = 10_000

/** Asks for a meeting as long as its summary is to come, and gives up after a while. */
export interface SummaryPollController {
  readonly hasTimedOut: boolean
  /** The time begins anew. */
  readonly reset: () => void
  /** Takes back a reset. */
  readonly setTimedOut: (hasTimedOut: boolean) => void
  readonly regeneration: Regeneration | null
  readonly setRegeneration: (regeneration: Regeneration) => void
}

/**
 * A meeting, up to date while anything of it is still to come. The service hears of one that is recorded here
 * some time after its beginning.
 */
export function useMeeting(meetingId: string, isRecordedHere: boolean) {
  // Another one begins its time anew.
  const [wait, setWait] = useState({ hasTimedOut: false })
  const { hasTimedOut } = wait
  const [regeneration, setRegeneration] = useState<Regeneration | null>(null)
  const read = meetingRead(procedureUtils, meetingId)
  const isAwaited = (meeting: MeetingDetails | undefined): boolean =>
    regeneration !== null || (meeting !== undefined && isSummaryToCome(meeting))
  const query = useQuery(
    {
      ...read,
      staleTime: 0,
      refetchInterval({ state: { data } }) {
        // The answer would still lack a change that is on its way. Once that has arrived, the meeting is read anyway.
        if (queryClient.isMutating({ mutationKey: [...meetingChangesKey, meetingId] }) > 0)
          return false
        if (data && runningStatuses.has(data.status)) return RUNNING_REFRESH_MS
        const isNext = data ? data.status === "processing" : isRecordedHere
        return isNext || (isAwaited(data) && !hasTimedOut) ? REFRESH_MS : false
      }
    },
    queryClient
  )
  const { data } = query
  if (data) {
    const next = followRegeneration(regeneration, data)
    if (next !== regeneration) setRegeneration(next)
  }
  const isWaiting = isAwaited(data) && !hasTimedOut
  useEffect(() => {
    if (!isWaiting) return undefined
    const giveUp = () => setWait((current) => (current === wait ? { hasTimedOut: true } : current))
    const timer = setTimeout(giveUp, SUMMARY_TIMEOUT_MS)
    return () => clearTimeout(timer)
  }, [isWaiting, wait])
  const summaryPollController = useMemo(
    (): SummaryPollController => ({
      hasTimedOut,
      setTimedOut: (isOver) => setWait({ hasTimedOut: isOver }),
      reset: () => setWait({ hasTimedOut: false }),
      regeneration,
      setRegeneration
    }),
    [hasTimedOut, regeneration]
  )
  return { query, summaryPollController }
}
