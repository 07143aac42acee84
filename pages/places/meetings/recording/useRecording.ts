import { useEffect, useReducer } from "react"
import type {
  MeetingSaveState,
  RecordingEvent,
  RecordingRpcs
} from "#shared/desktop/recording/rpc.ts"
import type { RecorderState } from "#shared/desktop/recording/states.ts"
import { onEvents, useRpcRuntime } from "../../../base/rpc/index.ts"

export interface Recording {
  /** Null while nothing is recorded. */
  readonly state: RecorderState | null
  readonly meetingId: string | null
  readonly title: string | null
  readonly seconds: number
  /** Meetings that this computer still has to bring to the service. */
  readonly saveStates: readonly MeetingSaveState[]
}

const nothing: Recording = { state: null, meetingId: null, title: null, seconds: 0, saveStates: [] }

/** What this computer records at the moment, and what it has not saved yet. */
export function useRecording(): Recording {
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const [recording, hear] = useReducer(readEvent, nothing)
  useEffect(() => onEvents(runtime.subscription("recording.events"), hear), [runtime])
  return recording
}

function readEvent(recording: Recording, event: RecordingEvent): Recording {
  if ("seconds" in event) return { ...recording, seconds: event.seconds }
  if ("saveStates" in event) return { ...recording, saveStates: event.saveStates }
  if (!("title" in event)) return recording
  const { state, meetingId, title, calendarEventTitle } = event
  return { ...recording, state, meetingId, title: title ?? calendarEventTitle }
}

const under: ReadonlySet<RecorderState | null> = new Set([
  "starting",
  "recording",
  "paused",
  "auto_end_confirmation",
  "reconnecting"
])

/** Whether there is something that can be ended. */
export const isUnderWay = ({ state }: Recording): boolean => under.has(state)
