import {
  AUDIO_IN_SPEAKER_KEY,
  type LiveTranscriptSegment
} from "#shared/records/meetings/liveTranscript.ts"
import type { TranscriptionDelta } from "#shared/service/liveTranscription.ts"

/** A voice on one side: who it was, and from when to when. */
export interface SpeakerSegment {
  readonly speakerId?: number | undefined
  readonly start: number
  readonly end: number
}

type Segment = LiveTranscriptSegment & SpeakerSegment

/** Makes segments of what comes word by word, for one side. */
export class SegmentBuilder {
  readonly #takeIndex: () => number
  readonly #byUtterance = new Map<string, Segment>()

  /** Both sides count together, so that an index names one place of the transcript. */
  constructor(takeIndex: () => number) {
    this.#takeIndex = takeIndex
  }

  get segments(): readonly Segment[] {
    return [...this.#byUtterance.values()]
  }

  /** Gives the segment that has changed. */
  add({
    channel,
    utteranceId,
    text,
    startSeconds,
    endSeconds,
    speakerId,
    isCorrection
  }: TranscriptionDelta): LiveTranscriptSegment {
    const known = this.#byUtterance.get(utteranceId)
    const segmentIndex = known?.segmentIndex ?? this.#takeIndex()
    const isOther = channel !== AUDIO_IN_SPEAKER_KEY && speakerId !== null
    const segment: LiveTranscriptSegment = {
      segmentIndex,
      startTime: startSeconds,
      speakerKey: isOther ? `speaker_${speakerId}` : channel,
      text: known && !isCorrection ? joinWords(known.text, text) : text.trim()
    }
    this.#byUtterance.set(utteranceId, {
      ...segment,
      speakerId: speakerId ?? undefined,
      start: startSeconds,
      end: endSeconds
    })
    return segment
  }
}

/** Some services send the blank between two words, and some don't. */
function joinWords(before: string, text: string): string {
  const isGlued = /^[\s.,;:!?'’)\]]/.test(text) || before.endsWith("-")
  return `${before}${isGlued || !before ? "" : " "}${text}`.trimEnd()
}

const MIN_SHARED_MIC_SPEAKER_SECONDS = 20

/** Whether several people share the microphone. */
export function hasSeveralVoices(segments: readonly SpeakerSegment[]): boolean {
  const seconds = new Map<number, number>()
  for (const { speakerId, start, end } of segments) {
    if (speakerId !== undefined) seconds.set(speakerId, (seconds.get(speakerId) ?? 0) + end - start)
  }
  const voices = [...seconds.values()].filter((sum) => sum >= MIN_SHARED_MIC_SPEAKER_SECONDS)
  return voices.length >= 2
}
