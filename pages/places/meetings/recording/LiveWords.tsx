import { useTranslations } from "../../../base/i18n/index.ts"
import { getDisplayedSpeakerName } from "../transcript/getDisplayedSpeakerName.ts"
import { LiveTranscriptText } from "../transcript/LiveTranscriptText.tsx"
import { useSpeakerLabels } from "../transcript/useSpeakerLabels.ts"
import { useLiveTranscript } from "./useLiveTranscript.ts"

const SHOWN_ENTRIES = 4

/** The latest words of the meeting that is being recorded. */
export function LiveWords({ meetingId }: { readonly meetingId: string }) {
  const t = useTranslations("Meetings.recording")
  const labels = useSpeakerLabels()
  const transcript = useLiveTranscript(meetingId)
  const first = Math.max(0, transcript.length - SHOWN_ENTRIES)
  return (
    <section aria-label={t("live")} className="flex flex-col gap-3">
      {transcript.length === 0 && <p className="text-ui-sm text-muted">{t("no_words_yet")}</p>}
      {transcript.slice(first).map((entry, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- an entry is its place in the transcript
        <p key={first + index} dir="auto" className="text-read-sm wrap-anywhere">
          <span className="me-2 text-ui-sm text-subtle">
            {getDisplayedSpeakerName(entry, labels)}
          </span>
          <LiveTranscriptText text={entry.content} />
        </p>
      ))}
    </section>
  )
}
