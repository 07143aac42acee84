/*
 * Gives the names of projects by their short id, for lists that show project folders. The listing
 * only decides whether to ask: one path inside the projects folder is enough, and then the whole
 * list of projects is fetched.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { BotProject } from "#shared/records/bots/BotProject.ts"
import type { DocumentListAnswer } from "#shared/service/bots/documents.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useDadiVudTRPC, withPatience } from "../../procedures/index.ts"
import { PROJECTS_FOLDER, type Place } from "./paths.ts"

const NO_PROJECTS: Place["projectNames"] = new Map()

/** Of the projects whose folders are listed. Asks nobody where there are none. */
export function useProjectNames(listing: DocumentListAnswer | undefined): Place["projectNames"] {
  const { projects } = useDadiVudTRPC()
  const hasProjects = useMemo(() => {
    const { folders = [], forYou = [], others = [] } = listing ?? {}
    const paths = [...folders, ...[...forYou, ...others].map(({ path }) => path)]
    // The slash matters: a folder whose name merely begins the same way does not count.
    return paths.some((path) => path.startsWith(`${PROJECTS_FOLDER}/`))
  }, [listing])
  const { data = NO_PROJECTS } = useQuery(
    {
      ...projects.list.queryOptions(),
      ...withPatience,
      enabled: hasProjects,
      select: projectNamesOf
    },
    queryClient
  )
  return data
}

/**
 * A project without a short id yields an empty array, which flatMap drops. Standing outside the
 * hook, this function keeps its identity, so the query need not build the map again on each
 * render.
 */
const projectNamesOf = ({
  projects
}: {
  readonly projects: readonly BotProject[]
}): Place["projectNames"] =>
  new Map(projects.flatMap(({ shortId, name }) => (shortId ? [[shortId, name]] : [])))
