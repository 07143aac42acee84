import { useQuery } from "@tanstack/react-query"
import { parseAsStringLiteral, useQueryState } from "nuqs"
import { useState } from "react"
import type { MeetingDetails, SummaryCitation } from "#shared/records/meetings/meetingDetails.ts"
import { MEETING_NOTES_PATH, meetingTabs } from "#shared/records/meetings/meetingPaths.ts"
import {
  IconMicrophone,
  PageLayout,
  SivoButton,
  SivoEmptyStateCard,
  SivoLoaderCentered,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger,
  toast
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  PathStep,
  RouteErrorScreen,
  throwIfRouteReadRefused
} from "../../../service/routes/index.ts"
import { AppSearchParams } from "../../../service/search-params/index.ts"
import { shouldPollMeeting } from "../getMeetingRowStatusLabelKey.ts"
import { getMeetingDate } from "../list/groupMeetingsByDate.ts"
import { meetingRead } from "../reads.ts"
import { LiveWords } from "../recording/LiveWords.tsx"
import { isUnderWay, useRecording } from "../recording/useRecording.ts"
import { MeetingSummary } from "../summary/MeetingSummary.tsx"
import { TranscriptReader } from "../transcript/TranscriptReader.tsx"
import { useMeetingTitle } from "../useMeetingTitle.ts"
import { CategorySelect } from "./CategorySelect.tsx"
import { MeetingActions } from "./MeetingActions.tsx"
import { useChangeMeeting } from "./useChangeMeeting.ts"

const REFRESH_MS = 2000

export function MeetingRoute() {
  const meetingId = useRequiredRouteStringParam("meetingId")
  return (
    <AppSearchParams key={meetingId}>
      <MeetingPage meetingId={meetingId} />
    </AppSearchParams>
  )
}

/** One meeting: what was decided, and every word that led there. */
export function MeetingPage({ meetingId }: { readonly meetingId: string }) {
  const t = useTranslations("Meetings")
  const read = meetingRead(procedureUtils, meetingId)
  const { data, isError, isFetching, refetch } = useQuery(
    {
      ...read,
      staleTime: 0,
      refetchInterval: ({ state }) =>
        state.data && shouldPollMeeting(state.data) ? REFRESH_MS : false
    },
    queryClient
  )
  if (isError) throwIfRouteReadRefused(queryClient, read.queryKey)
  return (
    <PageLayout className="h-full">
      <PageLayout.TopBar>
        <PathStep href={MEETING_NOTES_PATH} label={t("title")} />
      </PageLayout.TopBar>
      {data && <MeetingView meeting={data} />}
      {!data && isError && (
        <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
      )}
      {!data && !isError && <SivoLoaderCentered />}
    </PageLayout>
  )
}

function MeetingView({ meeting }: { readonly meeting: MeetingDetails }) {
  const t = useTranslations("Meetings")
  const format = useFormatter()
  const getTitle = useMeetingTitle()
  const [tab, setTab] = useQueryState(
    "tab",
    parseAsStringLiteral(meetingTabs).withDefault("summary")
  )
  const [passageTime, setPassageTime] = useState<number>()
  const [openCitation] = useState(() => ({ startTime }: SummaryCitation) => {
    setPassageTime(startTime)
    void setTab("transcript")
  })
  const change = useChangeMeeting(meeting)
  const recording = useRecording()
  const isRecordedHere = recording.meetingId === meeting.id && isUnderWay(recording)
  const title = getTitle(meeting)
  const { id, type, transcript, summary, summaryCitations, durationSeconds } = meeting
  const date = getMeetingDate(meeting)
  return (
    <>
      <PageLayout.Header icon={IconMicrophone}>
        <PageLayout.Header.Title>
          <bdi>{title}</bdi>
        </PageLayout.Header.Title>
        <PageLayout.Header.Description>
          {date ? format.dateTime(date, { dateStyle: "full", timeStyle: "short" }) : undefined}
        </PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <MeetingActions
            meeting={meeting}
            title={title}
            tab={tab}
            onRename={(next) => change({ title: next })}
          />
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-6">
        {isRecordedHere && <LiveWords meetingId={id} title={recording.title} />}
        <SivoTabs
          value={tab}
          aria-label={t("tabs.label")}
          onValueChange={(value) => void setTab(value as typeof tab)}
        >
          <SivoTabsList>
            {meetingTabs.map((name) => (
              <SivoTabsTrigger key={name} value={name}>
                {t(`tabs.${name}`)}
              </SivoTabsTrigger>
            ))}
          </SivoTabsList>
        </SivoTabs>
        {tab === "summary" && (
          <CategorySelect meeting={meeting} onChoose={(category) => change({ category })} />
        )}
        {tab === "summary" && summary !== null && (
          <MeetingSummary
            summary={summary}
            citations={summaryCitations}
            hasHours={(durationSeconds ?? 0) >= 3600}
            onOpenCitation={openCitation}
          />
        )}
        {tab === "summary" && summary === null && <NoSummary meeting={meeting} />}
        {tab === "transcript" &&
          (transcript?.length ? (
            <TranscriptReader
              meetingId={id}
              transcript={transcript}
              hasOwnChannel={type === "audio-in-out"}
              passageTime={passageTime}
              onRenameSpeaker={(speakerKey, name) => change({ speakerKey, name })}
            />
          ) : (
            <SivoEmptyStateCard title={t("no_transcript")} />
          ))}
      </PageLayout.Content>
    </>
  )
}

function NoSummary({ meeting }: { readonly meeting: MeetingDetails }) {
  const t = useTranslations("Meetings")
  const retry = async () => {
    await apiWithoutReact.meetingNotes.retryMeetingSummary.mutate({ id: meeting.id })
    await queryClient.invalidateQueries({
      queryKey: meetingRead(procedureUtils, meeting.id).queryKey
    })
  }
  if (shouldPollMeeting(meeting)) {
    return (
      <p role="status" className="text-ui-sm text-muted">
        {t("meetings_view.summary_generating")}
      </p>
    )
  }
  return (
    <SivoEmptyStateCard title={t("no_summary")}>
      <SivoButton
        variant="secondary"
        onClick={() => void retry().catch(() => toast.error(t("summary_failed")))}
      >
        {t("make_summary")}
      </SivoButton>
    </SivoEmptyStateCard>
  )
}
