import type { QueryClient } from "@tanstack/react-query"
import type { Project } from "../client/Project.ts"
import { PROJECTS_QUERY_ROOT } from "../client/projectsKeys.ts"
import { personOf, type Person } from "../room/actors.ts"
import { parseRoomText } from "../room/roomText.ts"

/** Whom a text calls who doesn't take part: each once, in the order of the text. */
export function outsidersOf(text: string, { members }: Pick<Project, "members">) {
  const called = parseRoomText(text).flatMap((part) =>
    part.kind === "mention" && part.target.kind === "person" ? part.target.id : []
  )
  return [...new Set(called)].filter((id) => !members.some(({ person }) => person.id === id))
}

/** Their names are known from the searches by which they were found. */
export function peopleByIds(
  queryClient: QueryClient,
  ids: readonly string[],
  someone: string
): readonly Person[] {
  const searches = queryClient.getQueriesData<readonly Person[]>({
    queryKey: [PROJECTS_QUERY_ROOT, "people"]
  })
  const found = new Map(searches.flatMap(([, people = []]) => people.map((one) => [one.id, one])))
  return ids.map((id) => found.get(id) ?? { ...personOf(id, someone), shortName: someone })
}
