/*
 * Hooks that read the list of a project's files, one file, or one picture. The service is asked by
 * short id, so a read first gets that from the projects client and then turns to the drive client.
 * The copies are kept by `projectId` instead, below `projectsKeys.drive`, and so one drive event
 * concerns the list and what was opened from it.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { queryClient } from "../../../service/query/index.ts"
import { useDadiVudClient, withPatience } from "../../procedures/index.ts"
import { useProjectsClient } from "../client/ProjectsClientProvider.tsx"
import { projectsKeys } from "../client/projectsKeys.ts"
import { loadErrorOf } from "../client/useProjects.ts"
import { createBffDriveClient } from "./createBffDriveClient.ts"

function useDriveClient() {
  const service = useDadiVudClient()
  return useMemo(() => createBffDriveClient(service), [service])
}

/** The files of a project. */
export function useDrive(projectId: string) {
  const client = useProjectsClient()
  const drive = useDriveClient()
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

/** One of the project's own files, current as long as it is shown. */
export function useDriveFile(projectId: string, path: string, enabled = true) {
  const client = useProjectsClient()
  const drive = useDriveClient()
  // With `enabled` false nothing is read by itself: without a kept copy, `file` is then undefined
  // and there is no error.
  const query = useQuery(
    {
      queryKey: [...projectsKeys.drive(projectId), "file", path],
      queryFn: async () => drive.readDriveFile(await client.shortIdOf(projectId), path),
      enabled,
      ...withPatience
    },
    queryClient
  )
  return { file: query.data, loadError: loadErrorOf(query) }
}

/** A picture among them, as an address of its own. Null where there is none. */
export function useDriveImage(projectId: string, path: string, enabled = true) {
  const client = useProjectsClient()
  const drive = useDriveClient()
  const query = useQuery(
    {
      queryKey: [...projectsKeys.drive(projectId), "picture", path],
      queryFn: async () => {
        const answer = await drive.readDriveImage(await client.shortIdOf(projectId), path)
        // Null is an answer, namely that this is no picture; undefined would count as a failed
        // read. So `src` is undefined only as long as nothing has been read.
        return answer.kind === "image" ? answer.src : null
      },
      enabled,
      ...withPatience
    },
    queryClient
  )
  return { src: query.data, loadError: loadErrorOf(query) }
}
