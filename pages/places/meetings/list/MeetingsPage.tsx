/*
 * Shows the recorded meetings as a page, with the recorder's controls above the list. One
 * recording state, read at the top, decides whether live words, unsaved meetings and the ways to
 * start are drawn. The list below reads its own pages from the service, joins them, sorts them
 * under days and hands each meeting to a row, which opens that meeting on a click. Recorder and
 * list meet in one place: the number of save states is the key of the list, so a change in it
 * mounts the list anew.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { buildMeetingPath } from "#shared/records/meetings/meetingPaths.ts"
import {
  IconMicrophone,
  LoadFailure,
  PageLayout,
  SivoButton,
  SivoEmptyStateCard,
  SivoListGroup,
  SivoListHeading,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"
import { useFormatter, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import { Agenda } from "../agenda/Agenda.tsx"
import { getMeetingRowStatusLabelKey, shouldPollMeeting } from "../getMeetingRowStatusLabelKey.ts"
import { MeetingsViewSkeleton } from "../MeetingNotesLoading.tsx"
import { meetingsRead } from "../reads.ts"
import { LiveWords } from "../recording/LiveWords.tsx"
import { RecordButton } from "../recording/RecordButton.tsx"
import { UnsavedMeetings } from "../recording/UnsavedMeetings.tsx"
import { isUnderWay, useRecording } from "../recording/useRecording.ts"
import { useStartRecording } from "../recording/useStartRecording.ts"
import { useMeetingTitle } from "../useMeetingTitle.ts"
import { groupMeetingsByDate } from "./groupMeetingsByDate.ts"

/**
 * Milliseconds between two reads of the list while a loaded meeting still needs watching.
 */
const REFRESH_MS = 3000

/** All meetings that were recorded, and the way to the next one. */
export function MeetingsPage() {
  const t = useTranslations("Meetings")
  // Governs just the ways to begin, which are the record button and the start in the agenda. Live
  // words and unsaved meetings are drawn without asking it, so they still show when the setting is
  // off.
  const canRecord = useAppSetting("desktopRecordingEnabled").value
  const recording = useRecording()
  const isRecording = isUnderWay(recording)
  const start = useStartRecording()
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconMicrophone}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        {canRecord && (
          <PageLayout.Header.MainActions>
            <RecordButton recording={recording} onStart={start} />
          </PageLayout.Header.MainActions>
        )}
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-6">
        {isRecording && recording.meetingId && (
          <LiveWords
            key={recording.meetingId}
            meetingId={recording.meetingId}
            title={recording.title}
          />
        )}
        <UnsavedMeetings saveStates={recording.saveStates} />
        <Agenda onStart={canRecord && !isRecording ? start : null} />
        {/* One that has just been saved stands in the list at once. */}
        <MeetingList key={recording.saveStates.length} />
      </PageLayout.Content>
    </PageLayout>
  )
}

function MeetingList() {
  const t = useTranslations("Meetings")
  const format = useFormatter()
  const locale = useLocale()
  const { data, isError, refetch, hasNextPage, isFetchingNextPage, fetchNextPage } =
    useInfiniteQuery(
      {
        ...meetingsRead(procedureUtils),
        staleTime: 0,
        // Asks again as long as shouldPollMeeting holds for at least one meeting on any loaded
        // page, not just the first. Once it holds for none, or before there is data, false stops
        // the timer. An interval refetch of an infinite query reads all its loaded pages again, so
        // the cost grows with how far the user has gone.
        refetchInterval: ({ state }) =>
          state.data?.pages.some(({ items }) => items.some(shouldPollMeeting)) ? REFRESH_MS : false
      },
      queryClient
    )
  // Stays undefined until the first page is there, which the checks below tell apart from an empty
  // list.
  const meetings = data?.pages.flatMap(({ items }) => items)
  // The failure card stands only where there is nothing to show. If a later read fails, the
  // meetings already loaded stay on the page.
  if (!meetings) {
    if (!isError) return <MeetingsViewSkeleton />
    return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
  }
  if (meetings.length === 0) {
    return (
      <SivoEmptyStateCard
        icon={IconMicrophone}
        title={t("empty")}
        description={t("empty_description")}
      />
    )
  }
  // Grouping runs over all loaded pages at once, so a day that is split between two pages still
  // gets a single heading.
  return (
    <>
      {groupMeetingsByDate({ meetings, locale }).map(({ key, date, meetings: ofDay }) => (
        <BleedListView key={key}>
          <SivoListGroup separator={false}>
            <SivoListHeading>
              {date
                ? format.dateTime(date, { weekday: "long", day: "numeric", month: "long" })
                : t("undated")}
            </SivoListHeading>
            {ofDay.map((meeting) => (
              <MeetingRow key={meeting.id} meeting={meeting} />
            ))}
          </SivoListGroup>
        </BleedListView>
      ))}
      {hasNextPage && (
        <SivoButton
          variant="secondary"
          className="self-center"
          isLoading={isFetchingNextPage}
          onClick={() => void fetchNextPage()}
        >
          {t("more")}
        </SivoButton>
      )}
    </>
  )
}

function MeetingRow({ meeting }: { readonly meeting: MeetingSummary }) {
  const t = useTranslations("Meetings")
  const format = useFormatter()
  const getTitle = useMeetingTitle()
  const { push } = useAppNavigationActions()
  const { id, startedAt, endedAt } = meeting
  const label = getMeetingRowStatusLabelKey(meeting)
  // Drops the missing end or start, so that the dash stands only between two times. A meeting from
  // 9:30 with no end shows one time, and one with neither shows an empty line.
  const times = [startedAt, endedAt].filter((time) => time !== null)
  return (
    <SivoListItem onClick={() => push(buildMeetingPath(id))}>
      <SivoListItemContent direction="column">
        <SivoListItemLabel className="max-w-full truncate">
          <bdi>{getTitle(meeting)}</bdi>
        </SivoListItemLabel>
        <SivoListItemDescription>
          {times.map((time) => format.dateTime(time, { timeStyle: "short" })).join(" – ")}
        </SivoListItemDescription>
      </SivoListItemContent>
      {label && (
        <SivoListItemTrailing>
          <span className="text-ui-xs text-subtle">{t(label)}</span>
        </SivoListItemTrailing>
      )}
    </SivoListItem>
  )
}
