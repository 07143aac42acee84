import { restoreQueries } from "../../service/query/index.ts"
import { findCopyBefore, loadRouteReads, type AppRouteContext } from "../../service/routes/index.ts"
import { meetingRead, meetingsRead } from "./reads.ts"

export async function loadMeetingsPage({
  queryClient,
  procedureUtils
}: AppRouteContext): Promise<void> {
  const list = meetingsRead(procedureUtils)
  const loading = loadRouteReads({ required: [queryClient.ensureInfiniteQueryData(list)] })
  await findCopyBefore(loading, queryClient, list.queryKey)
  // The service may have said at once that it is away.
  if (!queryClient.getQueryData(list.queryKey)) await restoreQueries([list.queryKey])
}

/** What the service doesn't know may still stand on this computer: the page finds out. */
export const loadMeetingPage = (
  { queryClient, procedureUtils }: AppRouteContext,
  meetingId: string
): Promise<void> =>
  loadRouteReads({
    required: [queryClient.ensureQueryData(meetingRead(procedureUtils, meetingId))]
  })
