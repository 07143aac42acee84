/*
 * Fills the query cache for a library's page: the library is the required read, its project a
 * deferred one, and a refused library read is raised once loading is done.
 */
import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../../service/routes/index.ts"
import { libraryProjectRead, libraryRead } from "../reads.ts"

export async function loadLibraryPage(
  { queryClient, procedureUtils }: AppRouteContext,
  libraryId: string
): Promise<void> {
  const library = libraryRead(procedureUtils, libraryId)
  await loadRouteReads({
    required: [queryClient.ensureQueryData(library)],
    deferred: [queryClient.prefetchQuery(libraryProjectRead(procedureUtils, libraryId))]
  })
  throwIfRouteReadRefused(queryClient, library.queryKey)
}
