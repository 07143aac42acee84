import { useTranslations } from "../../../base/i18n/index.ts"
import { getDisplayedSpeakerName } from "../transcript/getDisplayedSpeakerName.ts"
import { LiveTranscriptText } from "../transcript/LiveTranscriptText.tsx"
import { useSpeakerLabels } from "../transcript/useSpeakerLabels.ts"
import { useLiveTranscript } from "./useLiveTranscript.ts"

const SHOWN_ENTRIES = 4

interface LiveWordsProps {
  readonly meetingId: string
  readonly title: string | null
}

/** The latest words of the meeting that is being recorded. */
export function LiveWords({ meetingId, title }: LiveWordsProps) {
  const t = useTranslations("Meetings")
  const labels = useSpeakerLabels()
  const transcript = useLiveTranscript(meetingId)
  return (
    <section
      aria-label={t("recording.live")}
      className="flex flex-col gap-3 rounded-card-md border border-default p-4"
    >
      <h2 className="text-ui-sm font-medium">
        <bdi>{title || t("recording.live")}</bdi>
      </h2>
      {transcript.length === 0 && (
        <p className="text-ui-sm text-muted">{t("recording.no_words_yet")}</p>
      )}
      {transcript.slice(-SHOWN_ENTRIES).map((entry) => (
        <p
          key={`${entry.speakerId} ${entry.startTime}`}
          dir="auto"
          className="text-read-sm wrap-anywhere"
        >
          <span className="me-2 text-ui-sm text-subtle">
            {getDisplayedSpeakerName(entry, labels)}
          </span>
          <LiveTranscriptText text={entry.content} />
        </p>
      ))}
    </section>
  )
}
