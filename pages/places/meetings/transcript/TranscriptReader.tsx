/*
 * Shows a transcript as a long list of paragraphs that can be searched. Entries are joined into
 * paragraphs during drawing, and the same paragraphs go to the list and, after each change, to the
 * search. The search keeps its own state outside React and reports the current match, which
 * decides what the list shows and marks. Paragraph indexes tie the parts together: matches, the
 * linked passage and the first row in sight are all places in that one array.
 */
import { useLayoutEffect, useRef, useState, useSyncExternalStore } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { MeetingSummary, TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import { IconMagnifier, LongList, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingLabel, useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { FloatingFindBar } from "../../../parts/find-bar/index.ts"
import { formatCompactMeetingDuration } from "../formatMeetingDuration.ts"
import { formatSummaryCitationTimestamp } from "../formatSummaryCitationTimestamp.ts"
import { getDisplayedSpeakerName } from "./getDisplayedSpeakerName.ts"
import { TranscriptParagraphs } from "./TranscriptParagraphs.ts"
import { TranscriptReaderEntry } from "./TranscriptReaderEntry.tsx"
import { TranscriptSearch } from "./TranscriptSearch.ts"
import { useSpeakerLabels } from "./useSpeakerLabels.ts"
import { isOverAnHour } from "./writeTranscript.ts"

export interface TranscriptReaderProps {
  readonly meetingId: string
  /** Entries that have not changed stay the same objects. */
  readonly transcript: readonly TranscriptEntry[]
  /** The meeting's type. */
  readonly mode: MeetingSummary["type"]
  /** Words still come. */
  readonly isLive?: boolean
  /** In seconds, the place that a link has led to. */
  readonly passageTime?: number | undefined
  /** With null, the speaker has no name any more. */
  readonly onRenameSpeaker: (speakerId: string, name: string | null) => void
}

/** All that was said, by speaker and paragraph. */
export function TranscriptReader({
  meetingId,
  transcript,
  mode,
  isLive = false,
  passageTime,
  onRenameSpeaker
}: TranscriptReaderProps) {
  const t = useTranslations("Meetings.transcript_reader")
  const labels = useSpeakerLabels()
  // One reader for the life of the component, as it remembers the last transcript. A new one at
  // each drawing would join everything again and give new objects for all joined paragraphs.
  const [reading] = useState(() => new TranscriptParagraphs())
  // The same transcript array gives the same paragraphs array, so the effect below does not run
  // again for other changes.
  const paragraphs = reading.read(transcript)
  // Decided once for the whole list, so that the times of all rows have the same form.
  const hasHours = isOverAnHour(paragraphs)
  const [search] = useState(() => new TranscriptSearch())
  // The component draws again when getFound returns another value, so typing in the find bar needs
  // no state here.
  const {
    isOpen,
    pattern,
    current,
    paragraph: foundIndex
  } = useSyncExternalStore(search.subscribeToFound, search.getFound)
  // Runs once the rows are in the document and before the browser paints, so the search works on
  // the paragraphs that are drawn.
  useLayoutEffect(() => search.read(paragraphs), [search, paragraphs])
  const list = useRef<HTMLDivElement>(null)
  // The list element is there even without paragraphs, so the ref is set by the time a key or a
  // click calls this. The search learns which row the reader is at.
  const openSearch = (): void => search.open(findFirstInSight(list.current!))
  useSivoHandleKeybinding({
    keybinding: appCommands.findInPage,
    enabled: true,
    handler: openSearch
  })
  // The passage is in the last paragraph that starts at or before the time. With starts at 0, 40
  // and 95 seconds, a time of 60 gives index 1. A time before the first start gives -1, which is
  // raised to 0. Without a time it stays undefined, and no row is marked.
  const passageIndex =
    passageTime === undefined
      ? undefined
      : Math.max(
          0,
          paragraphs.findLastIndex(({ startTime }) => startTime <= passageTime)
        )
  // A match goes before the linked passage as the place to show, but the passage stays marked.
  // Only the last paragraph of a live transcript counts as growing.
  return (
    <section aria-label={t("label")} className="w-full">
      {isOpen && <FloatingFindBar host={search} />}
      <div className="flex items-center justify-between pb-4 text-ui-sm text-muted">
        <span className="tabular-nums">
          {!isLive && formatCompactMeetingDuration(paragraphs.at(-1)?.endTime ?? 0)}
        </span>
        {paragraphs.length > 0 && (
          <SivoButton variant="ghost" icon={IconMagnifier} onClick={openSearch}>
            {t("find")}
            <SivoKeybindingLabel keybinding={appCommands.findInPage} />
          </SivoButton>
        )}
      </div>
      <div ref={list} className="max-w-measure">
        <LongList
          items={paragraphs}
          getKey={getKey}
          estimateHeight={estimateHeight}
          shownIndex={foundIndex ?? passageIndex}
          renderRow={(paragraph, index) => (
            <TranscriptReaderEntry
              meetingId={meetingId}
              entry={paragraph}
              time={formatSummaryCitationTimestamp({
                seconds: paragraph.startTime,
                shouldUseHours: hasHours
              })}
              speakerName={getDisplayedSpeakerName({ ...labels, mode, entry: paragraph })}
              mode={mode}
              isGrowing={isLive && index === paragraphs.length - 1}
              isMarked={index === passageIndex}
              foundPattern={pattern}
              foundStart={current?.paragraph === index ? current.start : null}
              onRenameSpeaker={onRenameSpeaker}
            />
          )}
        />
      </div>
    </section>
  )
}

/**
 * Finds the first row whose lower edge is below the top of the window. A row that runs from -300
 * to 20 pixels counts, as its last lines can still be seen. Without such a row the answer is 0.
 */
function findFirstInSight(list: HTMLElement): number {
  const rows = [...list.querySelectorAll<HTMLElement>("[data-index]")]
  const first = rows.find((row) => row.getBoundingClientRect().bottom > 0)
  return Number(first?.dataset["index"] ?? 0)
}

/** Whoever types a speaker's name must not give it to another one when an earlier entry arrives late. */
const getKey = ({ speakerId }: TranscriptEntry, index: number): string => `${index} ${speakerId}`

/** In pixels, as the entry's classes make it. */
const letterWidth = 7.2
const lineHeight = 24
/**
 * What a row takes up besides its lines of text.
 */
const aroundLines = 42

/**
 * A guess from the number of letters, without measuring. At a width of 600, 500 letters make 500 *
 * 7.2 / 600 = 6 lines, so 42 + 24 * 6 = 186 pixels. Empty content still counts as one line, which
 * gives 66.
 */
const estimateHeight = ({ content }: TranscriptEntry, width: number): number =>
  aroundLines + lineHeight * Math.max(1, Math.ceil((content.length * letterWidth) / width))
