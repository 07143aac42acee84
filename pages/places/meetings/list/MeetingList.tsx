/*
 * Shows the meetings of the service together with the recordings that so far exist only on this
 * computer, grouped by day. Pages from the infinite query are flattened, local save states without
 * a listed meeting are put in front, and local titles are laid over both before grouping.
 * `ListEnd` loads further pages and shows loading and first failures, while a failed refresh is
 * told above the rows that are still there.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import { LoadFailure, SivoListGroup, SivoListHeading } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import { shouldPollMeeting } from "../getMeetingRowStatusLabelKey.ts"
import { findListedMeeting, meetingsRead } from "../reads.ts"
import { MeetingNotesSetup } from "../setup/MeetingNotesSetup.tsx"
import { groupMeetingsByDate } from "./groupMeetingsByDate.ts"
import { ListEnd } from "./ListEnd.tsx"
import { MeetingRow, type RecordedHere } from "./MeetingRow.tsx"
import { getDisplayedTime, getMeetingDayLabel } from "./meetingTimes.ts"
import { toUnsavedMeeting, withLocalTitle } from "./toLocalMeeting.ts"
import { useDayLabels } from "./useDayLabels.ts"
import { useListedTitle } from "./useListedTitle.ts"

const REFRESH_MS = 3000

/** All meetings day by day, the latest first: those of the service, and what only this computer has so far. */
export function MeetingList({ recordedHere }: { readonly recordedHere: RecordedHere }) {
  const t = useTranslations("Meetings")
  const dayLabels = useDayLabels()
  const { locale } = dayLabels
  const getTitle = useListedTitle()
  const { meetingId: recordingId } = recordedHere
  const list = useInfiniteQuery(
    {
      ...meetingsRead(procedureUtils),
      // What the route has just loaded counts.
      staleTime: REFRESH_MS,
      // Polls for two reasons: the meeting being recorded here is in none of the loaded pages, or
      // a loaded meeting still has something to come. When neither holds, polling stops.
      refetchInterval: ({ state: { data } }) =>
        // The service hears of a recording some time after its beginning.
        (recordingId !== null && !findListedMeeting(data, recordingId)) ||
        data?.pages.some(({ items }) => items.some(shouldPollMeeting))
          ? REFRESH_MS
          : false
    },
    queryClient
  )
  const known = list.data?.pages.flatMap(({ items }) => items) ?? []
  const knownIds = new Set(known.map(({ id }) => id))
  // A recording can be known to the service and still have a save state here. The service's entry
  // wins, so that no meeting gets two rows with the same key. Before the first page arrives
  // nothing is known, and all save states are shown.
  const onlyHere = [...recordedHere.saveStates.values()].filter(
    ({ meetingId }) => !knownIds.has(meetingId)
  )
  // Local titles are applied to both kinds, since a listed meeting may also have a title that only
  // this computer knows.
  const meetings = [...onlyHere.map(toUnsavedMeeting), ...known].map((meeting) =>
    withLocalTitle(meeting, recordedHere)
  )
  // Needs a successful read. While the list is loading or has failed, no meetings doesn't mean
  // that there are none, and `ListEnd` below tells what is going on.
  if (list.isSuccess && meetings.length === 0) return <MeetingNotesSetup />
  return (
    <>
      {list.isRefetchError && (
        <LoadFailure
          text={t("list.outdated")}
          isRetrying={list.isFetching}
          onRetry={() => void list.refetch()}
        />
      )}
      {groupMeetingsByDate({ meetings, locale }).map(({ key, date, meetings: ofDay }) => (
        <BleedListView key={key}>
          <SivoListGroup separator={false}>
            <SivoListHeading>
              {date ? getMeetingDayLabel({ date, ...dayLabels }) : t("undated")}
            </SivoListHeading>
            {ofDay.map((meeting) => (
              <MeetingRow
                key={meeting.id}
                meeting={meeting}
                title={getTitle(meeting)}
                detail={getDisplayedTime({ ...meeting, locale })}
                recordedHere={recordedHere}
              />
            ))}
          </SivoListGroup>
        </BleedListView>
      ))}
      <ListEnd list={list} failure={t("load_failed")} />
    </>
  )
}
