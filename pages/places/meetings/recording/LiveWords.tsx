/*
 * Shows just the tail of a live transcript, each entry with its speaker, and a notice while it is
 * empty. It reads the same live source as the full transcript, but cuts it to the last few
 * entries.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { AnimatedLiveTranscriptText } from "../transcript/AnimatedLiveTranscriptText.tsx"
import { DEVICE_MODE, getDisplayedSpeakerName } from "../transcript/getDisplayedSpeakerName.ts"
import { useSpeakerLabels } from "../transcript/useSpeakerLabels.ts"
import { NoWordsYet } from "./NoWordsYet.tsx"
import { useLiveTranscript } from "./useLiveTranscript.ts"

const SHOWN_ENTRIES = 4

interface LiveWordsProps {
  readonly meetingId: string
  /** As far as they are known. */
  readonly speakerNames?: Readonly<Record<string, string>>
  readonly isCutOff: boolean
}

/** The latest words of the meeting that is being recorded. */
export function LiveWords({ meetingId, speakerNames, isCutOff }: LiveWordsProps) {
  const t = useTranslations("Meetings.recording")
  const labels = useSpeakerLabels()
  const transcript = useLiveTranscript(meetingId, speakerNames)
  // With 10 entries this is 6, so entries 6 to 9 are shown; with 2 it is 0 instead of -2, which
  // slice would count from the end. Added to the index, it gives an entry the same key when an
  // eleventh arrives and the window moves to 7, so its text isn't mounted anew.
  const first = Math.max(0, transcript.length - SHOWN_ENTRIES)
  return (
    <section aria-label={t("live")} className="flex flex-col gap-3">
      {transcript.length === 0 && <NoWordsYet isCutOff={isCutOff} />}
      {transcript.slice(first).map((entry, index) => (
        <p
          // oxlint-disable-next-line react/no-array-index-key -- an entry is its place in the transcript
          key={first + index}
          dir="auto"
          className="[text-align:-webkit-match-parent] text-read-sm wrap-anywhere"
        >
          <span className="me-2 text-ui-sm text-subtle">
            {getDisplayedSpeakerName({ ...labels, mode: DEVICE_MODE, entry })}
          </span>
          <AnimatedLiveTranscriptText text={entry.content} />
        </p>
      ))}
    </section>
  )
}
