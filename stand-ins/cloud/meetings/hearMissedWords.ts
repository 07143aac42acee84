/*
 * Adds to the transcript of a finished meeting the sentences that its recordings hold and it
 * lacks. A recorded file is unpacked, decoded and played to a Listener of its own, and what comes
 * out gets a start time and speaker key in the transcript's form. Sentences that match a known one
 * are dropped, and the rest are merged in by time.
 */
import type { TranscriptionDelta } from "#shared/service/liveTranscription.ts"
import type { MeetingFinish } from "#shared/service/meetingNotes.ts"
import { hearRecording } from "./hearRecording.ts"
import { Listener } from "./Listener.ts"
import { readOggPackets } from "./readOggPackets.ts"

/** A sentence that was heard in the call may have been taken for a part of the one before. */
const LONGEST_SENTENCE_SECONDS = 10

type Sentence = Pick<TranscriptionDelta, "channel" | "text" | "startSeconds" | "speakerId">

/** What was said while the computer had no connection stands in its sound alone. */
export function hearMissedWords(
  { transcript, recordingArtifacts = [] }: MeetingFinish,
  readFile: (storageUrl: string) => Uint8Array | undefined
): MeetingFinish["transcript"] {
  // A sentence is known when the same speaker has one less than ten seconds away: with one at 12,
  // a start at 21 is dropped and one at 22 is kept.
  const missed = recordingArtifacts
    .flatMap(({ channel, storageUrl }) => hearFile(channel, readFile(storageUrl)))
    .map(({ channel, text, startSeconds, speakerId }) => ({
      startTime: startSeconds,
      speakerKey: speakerId === null ? channel : `speaker_${speakerId}`,
      text
    }))
    .filter(
      ({ startTime, speakerKey }) =>
        !transcript.some(
          (known) =>
            known.speakerKey === speakerKey &&
            Math.abs(known.startTime - startTime) < LONGEST_SENTENCE_SECONDS
        )
    )
  if (missed.length === 0) return transcript
  // The index is given out again after sorting, so that it follows the time without gaps or
  // duplicates.
  return [...transcript, ...missed]
    .toSorted((one, other) => one.startTime - other.startTime)
    .map(({ startTime, speakerKey, text }, segmentIndex) => ({
      segmentIndex,
      startTime,
      speakerKey,
      text
    }))
}

function hearFile(
  channel: TranscriptionDelta["channel"],
  file: Uint8Array | undefined
): readonly Sentence[] {
  if (!file) return []
  const heard: Sentence[] = []
  const listener = new Listener((words) => {
    if (words.isCorrection) heard.push(words)
  })
  hearRecording(listener, channel, readOggPackets(Buffer.from(file)))
  return heard
}
