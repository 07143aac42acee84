import type { QueryClient } from "@tanstack/react-query"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeClient } from "../../../service/code-procedures/index.ts"
import {
  INITIAL_PROJECTS_CURSOR,
  isProjectListRead,
  projectListKey,
  type ProjectList
} from "../../projects/index.ts"

/** What is known of the list, and then the pages that nobody has read yet. Fails when one can't be read. */
export async function readAllProjects(
  queryClient: QueryClient,
  { projects }: Pick<CodeClient, "projects">
): Promise<readonly Project[]> {
  const known = queryClient.getQueryState<ProjectList>(projectListKey)
  const pages = known?.data && isProjectListRead(known.dataUpdatedAt) ? [...known.data.pages] : []
  const read = new Set<string | null>()
  for (;;) {
    const cursor = pages.length > 0 ? pages.at(-1)!.nextCursor : undefined
    // A list that comes back to where it was would never end.
    if (cursor === INITIAL_PROJECTS_CURSOR || (cursor !== undefined && read.has(cursor))) break
    if (cursor !== undefined) read.add(cursor)
    pages.push(await projects.list.query(cursor === undefined ? {} : { cursor }))
  }
  return pages.flatMap(({ items }) => items)
}
