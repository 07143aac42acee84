/*
 * Reads the library whose id is in the address, suspending until it is there, and hands it to the
 * view.
 */
import { useSuspenseQuery } from "@tanstack/react-query"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { AppSearchParams } from "../../../service/search-params/index.ts"
import { libraryRead } from "../reads.ts"
import { LibraryView, type LibraryViewProps } from "./LibraryView.tsx"

/** The page of one library. The window is called like it. */
export function LibraryRoute(props: Omit<LibraryViewProps, "library">) {
  const id = useRequiredRouteStringParam("libraryId")
  const { data: library } = useSuspenseQuery(libraryRead(procedureUtils, id), queryClient)
  // Keyed by id: going from one library to another mounts the view anew, without the former one's
  // open dialog or chosen files.
  return (
    <AppSearchParams key={id}>
      <LibraryView library={library} {...props} />
    </AppSearchParams>
  )
}
