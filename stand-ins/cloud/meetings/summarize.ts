import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"

type Summary = Pick<MeetingDetails, "summary" | "summaryCitations">
type Transcript = NonNullable<MeetingDetails["transcript"]>

const MAX_POINTS = 5

/** Whoever speaks longest has most to say: those sentences, each with the place where it was said. */
export function summarize(transcript: Transcript): Summary {
  const different = [
    ...new Map(transcript.toReversed().map((entry) => [entry.content, entry])).values()
  ]
  const points = different
    .toSorted((one, other) => other.content.length - one.content.length)
    .slice(0, MAX_POINTS)
    .toSorted((one, other) => one.startTime - other.startTime)
  if (points.length === 0) return { summary: "Nobody said anything.", summaryCitations: [] }
  const lines = points.map(
    ({ content }, key) => `- ${escape(content)} [said here](citation:${key})`
  )
  return {
    summary: ["## In short", "", ...lines].join("\n"),
    summaryCitations: points.map(({ startTime, endTime, content }, key) => ({
      key,
      startTime,
      endTime,
      excerpt: content
    }))
  }
}

/** What people say is no markdown. */
const escape = (text: string): string => text.replace(/[\\`*_[\]<>#]/g, String.raw`\$&`)
