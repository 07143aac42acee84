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

/** After this long the page comes without its meeting, in milliseconds. */
const PATIENCE_MS = 500

/** What the service doesn't know, or tells late, may still stand on this computer: the page finds out. */
export async function loadMeetingPage(
  { queryClient, procedureUtils }: AppRouteContext,
  meetingId: string
): Promise<void> {
  const loading = loadRouteReads({
    required: [queryClient.ensureQueryData(meetingRead(procedureUtils, meetingId))]
  })
  await Promise.race([loading, new Promise((resolve) => setTimeout(resolve, PATIENCE_MS))])
}
