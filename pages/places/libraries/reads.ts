import type { QueryClient } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

export const libraryRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.library.get.queryOptions({ id }))

/** The project whose documents the library holds, if it belongs to one. */
export const libraryProjectRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.library.project.queryOptions({ id }))

const { library } = procedureUtils

/** Reads the lists of libraries again where they are shown, and before they are shown next. */
export async function refreshLibraryLists(client: QueryClient = queryClient): Promise<void> {
  await Promise.all([
    client.invalidateQueries(library.all.queryFilter()),
    client.invalidateQueries(library.list.queryFilter())
  ])
}

/** The same for what is in a library, and for how much that is. */
export async function refreshLibrary(id: string): Promise<void> {
  await Promise.all([
    queryClient.invalidateQueries(library.get.queryFilter({ id })),
    queryClient.invalidateQueries({
      queryKey: library.libraryDocuments.pathKey(),
      predicate: ({ queryKey }) => isAboutLibrary(queryKey, id)
    }),
    refreshLibraryLists()
  ])
}

/** Whether a read's input names the library. */
export function isAboutLibrary(queryKey: readonly unknown[], libraryId: string): boolean {
  const { input } = (queryKey[1] ?? {}) as { readonly input?: { readonly libraryId?: string } }
  return input?.libraryId === libraryId
}
