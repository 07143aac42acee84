import { useRef } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { DEVICE_MODE } from "../transcript/getDisplayedSpeakerName.ts"
import { TranscriptReader, type TranscriptReaderProps } from "../transcript/TranscriptReader.tsx"
import { useFollowedEnd } from "./useFollowedEnd.ts"
import { useLiveTranscript } from "./useLiveTranscript.ts"

interface LiveTranscriptProps extends Pick<TranscriptReaderProps, "meetingId" | "onRenameSpeaker"> {
  readonly speakerNames: Readonly<Record<string, string>>
  /** More words may come. */
  readonly isLive: boolean
}

/** All words of a meeting that only this computer has so far. */
export function LiveTranscript({ speakerNames, isLive, ...reader }: LiveTranscriptProps) {
  const t = useTranslations("Meetings.recording")
  const text = useRef<HTMLDivElement>(null)
  const transcript = useLiveTranscript(reader.meetingId, speakerNames)
  useFollowedEnd(text)
  return (
    <div ref={text}>
      {transcript.length === 0 && <p className="text-ui-sm text-muted">{t("no_words_yet")}</p>}
      <TranscriptReader {...reader} transcript={transcript} mode={DEVICE_MODE} isLive={isLive} />
    </div>
  )
}
