import type { LiveMeetingTranscript } from "#shared/records/chat/index.ts"
import {
  formatLiveTranscriptTimestamp,
  getDeviceCaptureSpeakerLabel,
  hasDiarizedSpeakers,
  resolveCoveredThroughSeconds,
  type LiveTranscriptSnapshot
} from "#shared/records/meetings/liveTranscript.ts"

/** About three hours of talk. */
const MAX_LIVE_MEETING_TRANSCRIPT_MARKDOWN_LENGTH = 200_000

/** What has been said so far, for a question about a meeting that goes on. The latest words count most. */
export function serializeLiveMeetingTranscript(
  { meetingId, segments }: LiveTranscriptSnapshot,
  speakerNames: ReadonlyMap<string, string> = new Map()
): LiveMeetingTranscript {
  const sorted = segments.toSorted((a, b) => a.segmentIndex - b.segmentIndex)
  const lines = sorted.map(({ speakerKey, startTime, text }) => {
    const speakerName = speakerNames.get(speakerKey)
    const speaker = getDeviceCaptureSpeakerLabel({ speakerKey, speakerName })
    return `[${formatLiveTranscriptTimestamp(startTime)}] ${speaker}: ${text}`
  })
  return {
    meetingId,
    transcriptMarkdown: lines.join("\n").slice(-MAX_LIVE_MEETING_TRANSCRIPT_MARKDOWN_LENGTH),
    coveredThroughSeconds: resolveCoveredThroughSeconds(sorted),
    segmentCount: sorted.length,
    hasDiarizedSpeakers: hasDiarizedSpeakers(sorted)
  }
}
