/*
 * Draws one paragraph of a transcript: a row with the speaker's name, the time and a copy button,
 * and the words below it. A new name goes back to the caller together with the speaker's id, as
 * nothing here stores it. The words are drawn in one of three ways: with search hits, fading in,
 * or plain. The copy button keeps its own state, so a copy redraws the button and not the text.
 */
import { memo } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { AUDIO_IN_SPEAKER_KEY } from "#shared/records/meetings/liveTranscript.ts"
import type { MeetingSummary, TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import {
  cn,
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  SivoButton,
  toast,
  useCopied
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { AnimatedLiveTranscriptText } from "./AnimatedLiveTranscriptText.tsx"
import { FoundText } from "./FoundText.tsx"
import { DEVICE_MODE } from "./getDisplayedSpeakerName.ts"
import { TranscriptSpeakerName } from "./TranscriptSpeakerName.tsx"

interface ContentLook {
  /** The meeting's type. */
  readonly mode: MeetingSummary["type"]
  /** A link has led here. */
  readonly isMarked: boolean
  /** Somebody looks for these words. */
  readonly foundPattern: RegExp | null
  /** Where those begin that are shown at the moment. */
  readonly foundStart: number | null
}

/**
 * memo compares these one by one, by identity. The entry, the pattern and onRenameSpeaker have to
 * stay the same objects from one draw to the next, or the paragraph is drawn again for nothing.
 */
interface TranscriptReaderEntryProps extends ContentLook {
  readonly meetingId: string
  readonly entry: TranscriptEntry
  readonly time: string
  readonly speakerName: string
  /** Its next words fade in. */
  readonly isGrowing: boolean
  readonly onRenameSpeaker: (speakerId: string, name: string | null) => void
}

/** Who speaks, when, and what. It is drawn again only when something of that changes. */
export const TranscriptReaderEntry = memo(function TranscriptReaderEntry({
  meetingId,
  entry,
  time,
  speakerName,
  mode,
  isGrowing,
  isMarked,
  foundPattern,
  foundStart,
  onRenameSpeaker
}: TranscriptReaderEntryProps) {
  const { speakerId, content } = entry
  // isNamed looks at the name stored in the entry, not at the one displayed. Null and an empty
  // string both count as unnamed, and then emptying the name field renames nobody.
  return (
    <div className="group/entry pb-4">
      <div className="flex h-6 items-center gap-2">
        <TranscriptSpeakerName
          name={speakerName}
          isNamed={Boolean(entry.speakerName)}
          onRename={(name) => onRenameSpeaker(speakerId, name)}
        />
        <span className="text-ui-xs text-subtle tabular-nums">{time}</span>
        <CopyEntry meetingId={meetingId} entry={entry} />
      </div>
      <TranscriptReaderEntryContent
        content={content}
        isFromAudioIn={speakerId === AUDIO_IN_SPEAKER_KEY}
        mode={mode}
        shouldAnimateContent={isGrowing}
        isMarked={isMarked}
        foundPattern={foundPattern}
        foundStart={foundStart}
      />
    </div>
  )
})

interface TranscriptReaderEntryContentProps extends ContentLook {
  readonly content: string
  readonly isFromAudioIn: boolean
  /** New words fade in. */
  readonly shouldAnimateContent: boolean
}

function TranscriptReaderEntryContent({
  content,
  isFromAudioIn,
  mode,
  shouldAnimateContent,
  isMarked,
  foundPattern,
  foundStart
}: TranscriptReaderEntryContentProps) {
  // Only in this mode do the two sides look different: audio-in gets a bubble and muted words, the
  // others get the default colour. In any other mode all words are muted, unless the paragraph is
  // marked.
  const hasOwnChannel = mode === DEVICE_MODE
  const hasBubble = hasOwnChannel && isFromAudioIn
  // A mark wins over the bubble's colour, and a search pattern wins over the fading: while
  // somebody searches, new words simply appear. Without either, the expression falls through to
  // the plain content.
  return (
    <p
      dir="auto"
      className={cn(
        "[text-align:-webkit-match-parent] text-read-sm wrap-anywhere whitespace-pre-line",
        hasOwnChannel && !isFromAudioIn ? "text-default" : "text-muted",
        // The box hangs outside, so that its words keep the edge of all others.
        (hasBubble || isMarked) && "-mx-3 w-fit rounded-card-md px-3 py-1",
        isMarked ? "bg-marker text-default" : hasBubble && "bg-muted"
      )}
    >
      {foundPattern ? (
        <FoundText text={content} pattern={foundPattern} currentStart={foundStart} />
      ) : (
        (shouldAnimateContent && <AnimatedLiveTranscriptText text={content} />) || content
      )}
    </p>
  )
}

interface CopyEntryProps {
  readonly meetingId: string
  readonly entry: TranscriptEntry
}

/**
 * Copies the words alone, without name or time. The button is transparent until the entry is
 * hovered or has the focus within, but it stays in the tab order, so the keyboard can reach it.
 */
function CopyEntry({ meetingId, entry }: CopyEntryProps) {
  const t = useTranslations("Meetings.transcript_reader")
  const [isCopied, setCopied] = useCopied()
  const label = t(isCopied ? "copy_entry_success" : "copy_entry")
  const copy = async () => {
    const { speakerId, content, startTime, endTime } = entry
    // Tracked before the copy is tried, so a refused one counts too. Of the words, only their
    // length is passed on.
    track(TrackingEventName.MEETING_TRANSCRIPT_COPY_SEGMENT, {
      meeting_id: meetingId,
      segment_length: content.length,
      speaker: speakerId === AUDIO_IN_SPEAKER_KEY ? "me" : "others",
      start_time: startTime,
      end_time: endTime
    })
    // The result is passed on as it is, so the check icon doesn't appear after a refused copy.
    const isDone = await copyTextToClipboard(content)
    setCopied(isDone)
    if (isDone) toast.success(t("copy_entry_success"))
    else toast.error(t("copy_entry_error"))
  }
  return (
    <SivoButton
      variant="ghost-muted"
      size="xs"
      mode="icon-only"
      icon={isCopied ? IconCheck : IconCopy}
      aria-label={label}
      className="ms-auto opacity-0 group-focus-within/entry:opacity-100 group-hover/entry:opacity-100"
      onClick={() => void copy()}
    />
  )
}
