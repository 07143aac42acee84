/*
 * Two hooks that read a single posted file or a single post through the projects client and keep
 * the result in the shared query cache. Both hand back the data, undefined until it is there, next
 * to a load error.
 */
import { useQuery } from "@tanstack/react-query"
import { queryClient } from "../../../service/query/index.ts"
import { withPatience } from "../../procedures/index.ts"
import { useProjectsClient } from "../client/ProjectsClientProvider.tsx"
import { projectsKeys } from "../client/projectsKeys.ts"
import { loadErrorOf } from "../client/useProjects.ts"
import type { RoomPost } from "../room/posts.ts"

/** A file that a post has brought. */
export function useRoomFile(projectId: string, messageId: string, uri: string) {
  const client = useProjectsClient()
  const query = useQuery(
    {
      queryKey: [...projectsKeys.drive(projectId), "posted", messageId, uri],
      queryFn: () => client.readRoomFile(projectId, messageId, uri),
      ...withPatience
    },
    queryClient
  )
  return { file: query.data, loadError: loadErrorOf(query) }
}

/** One post, also where the room has not been read back to it. */
export function useRoomPost(projectId: string, messageId: string) {
  const client = useProjectsClient()
  const query = useQuery(
    {
      queryKey: [...projectsKeys.room(projectId), "post", messageId],
      queryFn: (): Promise<RoomPost> => client.getPost(projectId, messageId),
      ...withPatience
    },
    queryClient
  )
  return { post: query.data, loadError: loadErrorOf(query) }
}
