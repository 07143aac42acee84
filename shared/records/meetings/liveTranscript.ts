/** What has been said in a meeting that this device is recording. */
export interface LiveTranscriptSnapshot {
  readonly meetingId: string
  readonly segments: readonly LiveTranscriptSegment[]
}

export interface LiveTranscriptSegment {
  /** Its place in the transcript: segments can arrive in another order. */
  readonly segmentIndex: number
  /** Seconds from the meeting's beginning. */
  readonly startTime: number
  /** Who speaks: one of the two channels, or one of the speakers that the service tells apart. */
  readonly speakerKey: string
  readonly text: string
}

export const AUDIO_IN_SPEAKER_KEY = "audio_in"
const diarizedSpeakerKey = /^speaker_(\d+)$/

/** As the service counts those that it tells apart, from 0. Null for a whole side of the line. */
export const getDiarizedSpeakerId = (speakerKey: string): string | null =>
  diarizedSpeakerKey.exec(speakerKey)?.[1] ?? null

/** Counted from 1, for people and the model alike. */
export function getDiarizedSpeakerNumber(speakerKey: string): number | null {
  const id = getDiarizedSpeakerId(speakerKey)
  return id === null ? null : Number(id) + 1
}

/** Such as "4:07" or "1:04:07". */
export function formatLiveTranscriptTimestamp(startTime: number): string {
  const seconds = Math.floor(startTime)
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  const parts = hours > 0 ? [hours, pad(minutes)] : [minutes]
  return [...parts, pad(seconds % 60)].join(":")
}

const pad = (value: number): string => String(value).padStart(2, "0")

/** For the model, which reads English whatever the user's language is. */
export function getDeviceCaptureSpeakerLabel({
  speakerKey,
  speakerName
}: {
  readonly speakerKey: string
  readonly speakerName?: string | undefined
}): string {
  if (speakerName) return speakerName
  if (speakerKey === AUDIO_IN_SPEAKER_KEY) return "Me"
  const number = getDiarizedSpeakerNumber(speakerKey)
  return number === null ? "Others" : `Speaker ${number}`
}

export const resolveCoveredThroughSeconds = (segments: readonly LiveTranscriptSegment[]): number =>
  segments.reduce((latest, { startTime }) => Math.max(latest, startTime), 0)

/** Whether single speakers are told apart, and not only the two ends of the line. */
export const hasDiarizedSpeakers = (segments: readonly LiveTranscriptSegment[]): boolean =>
  segments.some(({ speakerKey }) => getDiarizedSpeakerNumber(speakerKey) !== null)
