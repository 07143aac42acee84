import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../service/routes/index.ts"
import { meetingRead, meetingsRead } from "./reads.ts"

export const loadMeetingsPage = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({ required: [queryClient.ensureInfiniteQueryData(meetingsRead(procedureUtils))] })

export async function loadMeetingPage(
  { queryClient, procedureUtils }: AppRouteContext,
  meetingId: string
): Promise<void> {
  const meeting = meetingRead(procedureUtils, meetingId)
  await loadRouteReads({ required: [queryClient.ensureQueryData(meeting)] })
  throwIfRouteReadRefused(queryClient, meeting.queryKey)
}
