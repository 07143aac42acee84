/*
 * Reads one library through the shared query client and shows its page, suspending until the
 * answer is there, so a Suspense boundary has to stand somewhere above it.
 */
import { useSuspenseQuery } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { AppSearchParams } from "../../../service/search-params/index.ts"
import { LibraryView } from "../page/LibraryView.tsx"
import { libraryRead } from "../reads.ts"

/** The page of one library, without a router that tells which. */
export function ExampleLibrary({ id = "recipes" }: { readonly id?: string }) {
  const { data: library } = useSuspenseQuery(libraryRead(procedureUtils, id), queryClient)
  return (
    <AppSearchParams>
      <LibraryView library={library} askToDeleteProject={() => {}} />
    </AppSearchParams>
  )
}
