/*
 * Defines how meetings are read, as a paged list and one by one, and finds a meeting in the pages
 * already loaded. The procedures are passed in, so that a route and a component can share the same
 * definitions.
 */
import type { InfiniteData } from "@tanstack/react-query"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import type { MeetingPage } from "#shared/service/recordedMeetings.ts"
import { routeListRead, routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** The latest first, page by page. */
export const meetingsRead = (procedures: Procedures) =>
  routeListRead(
    procedures.meetingNotes.listMeetings.infiniteQueryOptions(
      {},
      { getNextPageParam: ({ nextCursor }) => nextCursor }
    )
  )

/** A meeting of that list, as far as it has been read. */
export const findListedMeeting = (
  list: InfiniteData<MeetingPage> | undefined,
  id: string | null
): MeetingSummary | undefined =>
  list?.pages.flatMap(({ items }) => items).find((meeting) => meeting.id === id)

/**
 * Changes shown at once are written under this read's query key, so whoever displays the meeting
 * must read it through here.
 */
export const meetingRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.meetingNotes.getMeeting.queryOptions({ id }))
