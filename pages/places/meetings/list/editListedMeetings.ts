import type { InfiniteData } from "@tanstack/react-query"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import type {
  CalendarEventGroupPage,
  MeetingPage,
  RecordedMeetings
} from "#shared/service/recordedMeetings.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

const { listMeetings, listCalendarEventGroups, getRecordedMeetingsForCalendarEvents } =
  procedureUtils.meetingNotes

/** Changes a meeting in all lists that the page has, as the service has done it already. */
export function editListedMeetings(
  id: string,
  edit: (meeting: MeetingSummary) => MeetingSummary
): void {
  const editOne = (meeting: MeetingSummary) => (meeting.id === id ? edit(meeting) : meeting)
  editPages<MeetingPage>(listMeetings.pathKey(), (items) => items.map(editOne))
  editPages<CalendarEventGroupPage>(listCalendarEventGroups.pathKey(), (items) =>
    items.map((group) => ({ ...group, latestMeeting: editOne(group.latestMeeting) }))
  )
}

/** Takes a meeting out of all that the page has. Its group may go on with the one before. */
export function removeListedMeeting(id: string): void {
  forgetRecordedMeeting(id)
  editPages<MeetingPage>(listMeetings.pathKey(), (items) =>
    items.filter((meeting) => meeting.id !== id)
  )
  editPages<CalendarEventGroupPage>(listCalendarEventGroups.pathKey(), (items) =>
    items.filter(
      ({ latestMeeting, recordingCount }) => latestMeeting.id !== id || recordingCount > 1
    )
  )
}

/** The calendar leads to it no more. */
function forgetRecordedMeeting(id: string): void {
  queryClient.setQueriesData<RecordedMeetings>(
    { queryKey: getRecordedMeetingsForCalendarEvents.pathKey() },
    (data) => {
      const recorded = Object.entries(data?.recordedMeetingByCalendarEventId ?? {})
      const others = recorded.filter(([, meeting]) => meeting.id !== id)
      if (others.length === recorded.length) return data
      return { recordedMeetingByCalendarEventId: Object.fromEntries(others) }
    }
  )
}

function editPages<Page extends { readonly items: readonly unknown[] }>(
  queryKey: readonly unknown[],
  edit: (items: Page["items"]) => Page["items"]
): void {
  queryClient.setQueriesData<InfiniteData<Page>>(
    { queryKey },
    (data) =>
      data && { ...data, pages: data.pages.map((page) => ({ ...page, items: edit(page.items) })) }
  )
}
