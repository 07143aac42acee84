/*
 * Reads the chat of one meeting from the service and joins it with what this computer records, to
 * tell the page which state to show. The query's answer and error become the inputs of
 * `resolveMeetingChatState`. The functions outside the hook work on the same query cache, so what
 * they write or invalidate reaches a mounted hook without a call to it.
 */
import { useQuery } from "@tanstack/react-query"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isReadRefused } from "../../../service/routes/index.ts"
import { isUnderWay, type DesktopRecording } from "../recording/useDesktopRecordingControls.ts"
import { MEETING_CHAT_STATES, resolveMeetingChatState } from "./meetingChatState.ts"

const REFRESH_MS = 3000

const read = (id: string) => procedureUtils.meetingNotes.getMeetingChat.queryOptions({ id })

/** The chat about a meeting, and whether one can write in it. */
export function useMeetingChat({
  meeting,
  isKnownToService,
  recording
}: {
  readonly meeting: MeetingDetails
  readonly isKnownToService: boolean
  readonly recording: DesktopRecording
}) {
  const { id } = meeting
  // Polls every 3 seconds only while the answer says that the chat can't be opened. Without an
  // answer, or once it can be opened, polling stops.
  const { data, error, refetch } = useQuery(
    {
      ...read(id),
      // Before that it would be refused for good.
      enabled: isKnownToService,
      // It opens when the service has the meeting's words.
      refetchInterval: ({ state }) => (state.data?.canOpen === false ? REFRESH_MS : false)
    },
    queryClient
  )
  // The recording may still name this meeting after it has ended. That is how "stopped here" is
  // told from "never recorded here".
  const isRecordedHere = recording.meetingId === id
  const isRecordingHere = isRecordedHere && isUnderWay(recording)
  const state = resolveMeetingChatState({
    ...meeting,
    isChatSupported: !isReadRefused(error),
    canOpenChat: data?.canOpen ?? false,
    hasChat: (data?.chatId ?? null) !== null,
    isRecordingHere,
    hasStoppedRecordingHere: isRecordedHere && !isRecordingHere
  })
  // An unavailable chat is still shown while there is no answer and no refusal, so that loading
  // and other failures have a place to appear.
  return {
    state,
    chat: data,
    isShown: isKnownToService
      ? state !== MEETING_CHAT_STATES.UNAVAILABLE || (!data && !isReadRefused(error))
      : isRecordingHere,
    hasFailed: !data && error !== null,
    retry: () => void refetch()
  }
}

export type MeetingChat = ReturnType<typeof useMeetingChat>

/** Whoever comes back finds the chat that has just been made. */
export const rememberMeetingChat = (id: string, chatId: string): void =>
  void queryClient.setQueryData(read(id).queryKey, { chatId, canOpen: true })

/**
 * Uses the path without an id, so the cached chats of all meetings become stale together.
 */
export const refreshMeetingChats = (): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: procedureUtils.meetingNotes.getMeetingChat.pathKey() })
