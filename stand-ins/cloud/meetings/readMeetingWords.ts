import type { LiveMeetingTranscript } from "#shared/records/chat/index.ts"
import {
  formatLiveTranscriptTimestamp,
  getDeviceCaptureSpeakerLabel
} from "#shared/records/meetings/liveTranscript.ts"
import type { StoredMeeting } from "./Meetings.ts"

export interface MeetingLine {
  /** Such as "4:07". */
  readonly time: string
  /** "Me" is who asks. */
  readonly speaker: string
  readonly text: string
}

/** What answers know of a meeting. */
export interface MeetingWords {
  readonly title: string | null
  readonly guests: readonly string[]
  /** Nothing twice, in the order in which it was said last. */
  readonly lines: readonly MeetingLine[]
}

/** While a meeting goes on, only the computer that records it has its words. */
export function readMeetingWords(
  { finish, calendarEvent, userTitle, speakerNames = {} }: StoredMeeting,
  live: LiveMeetingTranscript | undefined
): MeetingWords {
  const lines = finish
    ? finish.transcript.map(({ speakerKey, startTime, text }) => ({
        time: formatLiveTranscriptTimestamp(startTime),
        speaker: getDeviceCaptureSpeakerLabel({
          speakerKey,
          speakerName: speakerNames[speakerKey]
        }),
        text
      }))
    : readLines(live?.transcriptMarkdown ?? "")
  return {
    title: userTitle ?? calendarEvent?.title ?? finish?.title ?? null,
    guests: (calendarEvent?.participants ?? []).flatMap(({ firstName }) => firstName ?? []),
    lines: [...new Map(lines.map((line) => [`${line.speaker} ${line.text}`, line])).values()]
  }
}

const readLines = (transcript: string): readonly MeetingLine[] =>
  transcript.split("\n").flatMap((line) => {
    const [, time, speaker, text] = /^\[([\d:]+)\] ([^:]*): (.*)$/.exec(line) ?? []
    return time && speaker && text ? [{ time, speaker, text }] : []
  })
