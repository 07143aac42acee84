/*
 * Draws the page of one meeting: a header with title, time and actions, a notice on its recording,
 * and tabs for summary, transcript and calendar event. What a tab shows depends on where the
 * meeting's words are: live on this computer, waiting here to be saved, or with the service. The
 * open tab comes from the address, then from the last choice, then falls back to the summary. A
 * citation in the summary sets a passage and opens the transcript, which scrolls to it. Renamed
 * speakers go out through one change function for the meeting.
 */
import { parseAsStringLiteral, useQueryState } from "nuqs"
import { useState } from "react"
import type { MeetingDetails, SummaryCitation } from "#shared/records/meetings/meetingDetails.ts"
import {
  MEETING_TAB_PARAM,
  meetingTabs,
  type MeetingTab
} from "#shared/records/meetings/meetingPaths.ts"
import {
  IconMicrophone,
  PageLayout,
  SivoAlert,
  SivoEmptyStateCard,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useFormatter, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { formatMeetingDuration } from "../formatMeetingDuration.ts"
import { getMeetingDate } from "../list/groupMeetingsByDate.ts"
import { LiveTranscript } from "../recording/LiveTranscript.tsx"
import { LiveWords } from "../recording/LiveWords.tsx"
import { MeetingLivePill } from "../recording/MeetingLivePill.tsx"
import { UnsavedMeetingNotice } from "../recording/UnsavedMeetingNotice.tsx"
import {
  isUnderWay,
  type DesktopRecordingControls
} from "../recording/useDesktopRecordingControls.ts"
import { SummaryTab } from "../summary/SummaryTab.tsx"
import { TranscriptReader } from "../transcript/TranscriptReader.tsx"
import { useMeetingTitle } from "../useMeetingTitle.ts"
import {
  readRememberedMeetingDetailedViewTab,
  rememberMeetingDetailedViewTab
} from "./detailTabs.ts"
import { LongTitle } from "./LongTitle.tsx"
import { MeetingActions } from "./MeetingActions.tsx"
import { MeetingCalendarContext } from "./MeetingCalendarContext.tsx"
import { useChangeMeeting } from "./useChangeMeeting.ts"
import type { SummaryPollController } from "./useMeeting.ts"

interface MeetingDetailedViewProps {
  readonly meeting: MeetingDetails
  /**
   * Belongs to the whole computer, not to this meeting. Its `meetingId` has to be compared before
   * anything in it is used.
   */
  readonly recording: DesktopRecordingControls
  readonly summaryPollController: SummaryPollController
}

/** What was decided in a meeting, every word that led there, and what the calendar says of it. */
export function MeetingDetailedView({
  meeting,
  recording,
  summaryPollController
}: MeetingDetailedViewProps) {
  const t = useTranslations("Meetings")
  const title = useMeetingTitle()(meeting)
  const { id, calendarEvent, summary } = meeting
  const { tab, chooseTab, passageTime, openCitation } = useTab(calendarEvent !== null)
  // False as soon as the recording is no longer under way, even while the controls still name this
  // meeting.
  const isRecordedHere = recording.meetingId === id && isUnderWay(recording)
  // No entry means that nothing waits to be saved here. The meeting then counts as known to the
  // service, since just an explicit `false` says otherwise. A state other than "saving" replaces
  // the live pill with a notice.
  const saveState = recording.saveStates.get(id)
  // During the recording, words are missing if the live stream is unavailable. Afterwards, any
  // save state that is left says so.
  const isCutOff = isRecordedHere ? recording.liveStream === "unavailable" : saveState !== undefined
  return (
    <>
      <PageLayout.Header icon={IconMicrophone}>
        <PageLayout.Header.Title>
          <LongTitle title={title} />
        </PageLayout.Header.Title>
        <PageLayout.Header.Description>{useWhen(meeting)}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <MeetingActions
            meeting={meeting}
            title={title}
            tab={tab}
            saveState={saveState}
            isRecordedHere={isRecordedHere}
          />
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-6">
        {saveState && saveState.status !== "saving" ? (
          <UnsavedMeetingNotice saveState={saveState} recording={recording} />
        ) : (
          <MeetingLivePill recording={recording} meeting={meeting} />
        )}
        <SivoTabs
          value={tab}
          aria-label={t("tabs.label")}
          onValueChange={(value) => chooseTab(value as MeetingTab)}
        >
          <SivoTabsList>
            {meetingTabs.map(
              (name) =>
                (name !== "event" || calendarEvent) && (
                  <SivoTabsTrigger key={name} value={name}>
                    {t(`tabs.${name}`)}
                  </SivoTabsTrigger>
                )
            )}
          </SivoTabsList>
        </SivoTabs>
        {tab === "summary" && isRecordedHere && summary === null && (
          <LiveWords meetingId={id} speakerNames={meeting.speakerNames} isCutOff={isCutOff} />
        )}
        {tab === "summary" && !(isRecordedHere && summary === null) && (
          <SummaryTab
            meeting={meeting}
            summaryPollController={summaryPollController}
            isKnownToService={saveState?.isKnownToService !== false}
            onOpenCitation={openCitation}
          />
        )}
        {tab === "transcript" && (
          <TranscriptTab
            meeting={meeting}
            isRecordedHere={isRecordedHere}
            isOnlyHere={recording.meetingId === id || saveState !== undefined}
            isCutOff={isCutOff}
            passageTime={passageTime}
          />
        )}
        {tab === "event" && calendarEvent && (
          <MeetingCalendarContext meetingId={id} calendarEvent={calendarEvent} />
        )}
      </PageLayout.Content>
    </>
  )
}

/**
 * Three sources are told apart by these flags: words that still come, words that are kept here,
 * and the transcript of the service.
 */
interface TranscriptTabProps {
  readonly meeting: MeetingDetails
  readonly isRecordedHere: boolean
  /** The service gets the words when the meeting is saved. */
  readonly isOnlyHere: boolean
  readonly isCutOff: boolean
  /**
   * In seconds from the start, as a citation gives it. Undefined leaves the transcript where it
   * is.
   */
  readonly passageTime: number | undefined
}

function TranscriptTab({
  meeting,
  isRecordedHere,
  isOnlyHere,
  isCutOff,
  passageTime
}: TranscriptTabProps) {
  const t = useTranslations("Meetings")
  const { id, type, transcript, speakerNames, isTranscriptPossiblyIncomplete } = meeting
  // Called before the early returns below, as hooks must run in the same order at each render.
  const change = useChangeMeeting(meeting)
  // The same function, or all paragraphs are drawn again.
  const renameSpeaker = useSivoStableCallback((speakerKey: string, name: string | null) =>
    change({ speakerKey, name })
  )
  // Null says that the service has no transcript yet, so the words of this computer are shown,
  // also after the recording has ended. As soon as the service has one, it goes first.
  if (transcript === null && isOnlyHere) {
    return (
      <LiveTranscript
        meetingId={id}
        speakerNames={speakerNames}
        isLive={isRecordedHere}
        isCutOff={isCutOff}
        onRenameSpeaker={renameSpeaker}
      />
    )
  }
  // Reached with an empty transcript, or with null for a meeting that this computer has nothing
  // of.
  if (!transcript?.length) return <SivoEmptyStateCard title={t("no_transcript")} />
  return (
    <>
      {isTranscriptPossiblyIncomplete && (
        <SivoAlert status="warning" title={t("meeting_detailed_view.incomplete_transcript")}>
          {t("meeting_detailed_view.incomplete_transcript_description")}
        </SivoAlert>
      )}
      <TranscriptReader
        meetingId={id}
        transcript={transcript}
        mode={type}
        passageTime={passageTime}
        onRenameSpeaker={renameSpeaker}
      />
    </>
  )
}

/** The tab that a link has named, or the one that was chosen last, and the passage that a citation leads to. */
function useTab(hasEvent: boolean) {
  // Null if the address names no tab, or one that isn't in the list.
  const [named, setNamed] = useQueryState(MEETING_TAB_PARAM, parseAsStringLiteral(meetingTabs))
  // Read once, when the page is mounted. Later choices reach the page through the address.
  const [remembered] = useState(readRememberedMeetingDetailedViewTab)
  const [passageTime, setPassageTime] = useState<number>()
  // With no tab in the address and "transcript" remembered, the transcript opens. With neither, it
  // is the summary.
  const chosen = named ?? remembered ?? "summary"
  // A remembered "event" must not open an empty page for a meeting without one. The choice itself
  // stays remembered for the next meeting.
  return {
    tab: chosen === "event" && !hasEvent ? "summary" : chosen,
    passageTime,
    chooseTab: (tab: MeetingTab): void => {
      rememberMeetingDetailedViewTab(tab)
      // Otherwise a transcript opened by hand would jump to the passage of an earlier citation.
      setPassageTime(undefined)
      // Without the `push` option this replaces the history entry, so going back leaves the page
      // instead of walking through its tabs.
      void setNamed(tab)
    },
    openCitation: useSivoStableCallback(({ startTime }: SummaryCitation) => {
      // The tab isn't remembered here: following a citation is no choice of how meetings should
      // open.
      setPassageTime(startTime)
      // Whoever goes back is in the summary again.
      void setNamed("transcript", { history: "push" })
    })
  } as const
}

/**
 * Date and length for the header, each left out if unknown. It is a hook called from within the
 * JSX, so that place must not become conditional.
 */
function useWhen(meeting: MeetingDetails): string | undefined {
  const format = useFormatter()
  const locale = useLocale()
  const { durationSeconds } = meeting
  const date = getMeetingDate(meeting)
  // Compared with null, because 0 seconds are a length too and read "1 min" in English. The
  // formatter takes milliseconds: 3605 seconds go in as 3,605,000 and come out as "1 hr 1 min".
  const parts = [
    ...(date ? [format.dateTime(date, { dateStyle: "full", timeStyle: "short" })] : []),
    ...(durationSeconds === null ? [] : [formatMeetingDuration(durationSeconds * 1000, locale)])
  ]
  // With neither part the joined text is empty, and undefined gives the header no description.
  return parts.join(" · ") || undefined
}
