import { useEffect, useReducer, useState } from "react"
import type {
  MeetingSaveState,
  RecordingEvent,
  RecordingRpcs
} from "#shared/desktop/recording/rpc.ts"
import type { LiveStreamState, RecorderState } from "#shared/desktop/recording/states.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { onEvents, useRpcRuntime } from "../../../base/rpc/index.ts"
import {
  getNextMeetingsViewLivePillState,
  noLivePill,
  type MeetingsViewLivePillState
} from "./listPill.ts"

/** What this computer records at the moment, and what it has not saved yet. */
export interface DesktopRecording {
  /** The recorder has told how things are. */
  readonly isKnown: boolean
  /** Null while nothing is recorded. */
  readonly state: RecorderState | null
  readonly meetingId: string | null
  /** As somebody has typed it. */
  readonly title: string | null
  readonly calendarEventTitle: string | null
  readonly seconds: number
  /** Whether the words come while they are spoken. Null before that is known. */
  readonly liveStream: LiveStreamState["status"] | null
  /** What the list says of it, also for a while after its end. */
  readonly livePill: MeetingsViewLivePillState
  /** Meetings that this computer still has to bring to the service, by their ids. */
  readonly saveStates: ReadonlyMap<string, MeetingSaveState>
}

export interface DesktopRecordingControls extends DesktopRecording {
  readonly pause: () => Promise<void>
  readonly resume: () => Promise<void>
  readonly stop: () => Promise<void>
  readonly retryMeetingSave: (meetingId: string) => Promise<void>
}

const nothing: DesktopRecording = {
  isKnown: false,
  state: null,
  meetingId: null,
  title: null,
  calendarEventTitle: null,
  seconds: 0,
  liveStream: null,
  livePill: noLivePill,
  saveStates: new Map()
}

/** Follows the recorder of this computer. Its words are told by `useLiveTranscript`. */
export function useDesktopRecordingControls(): DesktopRecordingControls {
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const [recording, hear] = useReducer(readEvent, nothing)
  useEffect(() => onEvents(runtime.subscription("recording.events"), hear), [runtime])
  const [commands] = useState(() => ({
    pause: () => valueOrThrow(runtime.command("recording.pause")),
    resume: () => valueOrThrow(runtime.command("recording.resume")),
    stop: () => valueOrThrow(runtime.command("recording.stop")),
    retryMeetingSave: (meetingId: string) =>
      valueOrThrow(runtime.command("recording.retrySave", { meetingId }))
  }))
  return { ...recording, ...commands }
}

function readEvent(recording: DesktopRecording, event: RecordingEvent): DesktopRecording {
  if ("seconds" in event) return { ...recording, seconds: event.seconds }
  if ("saveStates" in event) {
    const saveStates = new Map(event.saveStates.map((state) => [state.meetingId, state]))
    return { ...recording, saveStates, isKnown: true }
  }
  if ("from" in event) return recording
  if (!("title" in event)) return { ...recording, liveStream: event.state.status }
  const { state, meetingId, title, calendarEventTitle } = event
  // Here, and not with the next picture: several states may come between two of them.
  const livePill = getNextMeetingsViewLivePillState({
    recordingState: state,
    currentMeetingId: meetingId,
    previousState: recording.livePill
  })
  const seconds = state === "starting" ? 0 : recording.seconds
  return { ...recording, state, meetingId, title, calendarEventTitle, seconds, livePill }
}

const under: ReadonlySet<RecorderState | null> = new Set([
  "starting",
  "recording",
  "paused",
  "auto_end_confirmation",
  "reconnecting"
])

/** Whether there is something that can be ended. */
export const isUnderWay = ({ state }: Pick<DesktopRecording, "state">): boolean => under.has(state)
