/*
 * Shows the growing transcript of a meeting from the words held on this computer, or a notice
 * while there are none. The outer element stays through both, so the hook that follows the end
 * keeps the same node when the first words arrive.
 */
import { useRef } from "react"
import { DEVICE_MODE } from "../transcript/getDisplayedSpeakerName.ts"
import { TranscriptReader, type TranscriptReaderProps } from "../transcript/TranscriptReader.tsx"
import { NoWordsYet } from "./NoWordsYet.tsx"
import { useFollowedEnd } from "./useFollowedEnd.ts"
import { useLiveTranscript } from "./useLiveTranscript.ts"

interface LiveTranscriptProps extends Pick<TranscriptReaderProps, "meetingId" | "onRenameSpeaker"> {
  readonly speakerNames: Readonly<Record<string, string>>
  /** More words may come. */
  readonly isLive: boolean
  /**
   * Matters only while there are no words; the reader isn't told of it.
   */
  readonly isCutOff: boolean
}

/** All words of a meeting that only this computer has so far. */
export function LiveTranscript({ speakerNames, isLive, isCutOff, ...reader }: LiveTranscriptProps) {
  const text = useRef<HTMLDivElement>(null)
  const transcript = useLiveTranscript(reader.meetingId, speakerNames)
  useFollowedEnd(text)
  return (
    <div ref={text}>
      {transcript.length === 0 ? (
        <NoWordsYet isCutOff={isCutOff} />
      ) : (
        <TranscriptReader {...reader} transcript={transcript} mode={DEVICE_MODE} isLive={isLive} />
      )}
    </div>
  )
}
