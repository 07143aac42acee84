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

export const meetingRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.meetingNotes.getMeeting.queryOptions({ id }))
