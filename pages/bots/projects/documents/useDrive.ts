import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { queryClient } from "../../../service/query/index.ts"
import { useDadiVudClient, withPatience } from "../../procedures/index.ts"
import { useProjectsClient } from "../client/ProjectsClientProvider.tsx"
import { projectsKeys } from "../client/projectsKeys.ts"
import { loadErrorOf } from "../client/useProjects.ts"
import { createBffDriveClient } from "./createBffDriveClient.ts"

/** The files of a project. */
export function useDrive(projectId: string) {
  const client = useProjectsClient()
  const service = useDadiVudClient()
  const drive = useMemo(() => createBffDriveClient(service), [service])
  const query = useQuery(
    {
      queryKey: projectsKeys.drive(projectId),
      queryFn: async () => drive.listDrive(await client.shortIdOf(projectId)),
      ...withPatience
    },
    queryClient
  )
  return { files: query.data ?? [], isLoading: query.isPending, loadError: loadErrorOf(query) }
}
