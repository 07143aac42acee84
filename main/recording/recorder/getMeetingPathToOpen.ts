/*
 * Chooses a path from the session's state: the list without a meeting, otherwise its transcript
 * tab, with the meeting's context added if it lies outside the open one.
 */
import { SHARE_CONTEXT_PARAM } from "#shared/desktop/navigation/index.ts"
import {
  buildMeetingPath,
  MEETING_NOTES_PATH,
  MEETING_TABS
} from "#shared/records/meetings/meetingPaths.ts"
import type { RecordingSessionManager } from "../session/index.ts"

/** Where the meeting that is being recorded can be read, or else all of them. */
export function getMeetingPathToOpen(
  session: Pick<RecordingSessionManager, "getMeetingId" | "getMeetingContextElsewhere">,
  sessionVersion: string | null
): string {
  const meetingId = session.getMeetingId()
  if (!meetingId) return MEETING_NOTES_PATH
  const path = buildMeetingPath(meetingId, MEETING_TABS.TRANSCRIPT)
  const context = session.getMeetingContextElsewhere(sessionVersion)
  if (!context) return path
  // URL can't parse a bare path, so it gets a base, which is dropped again when the path is put
  // together below.
  const { pathname, searchParams } = new URL(path, "https://app.invalid")
  searchParams.set(SHARE_CONTEXT_PARAM, JSON.stringify(context))
  return `${pathname}?${searchParams.toString()}`
}
