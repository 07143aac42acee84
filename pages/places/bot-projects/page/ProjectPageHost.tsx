import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { ProjectPanels } from "../tabs/ProjectPanels.tsx"
import { ProjectPage } from "./ProjectPage.tsx"
import { RoomHostProvider } from "./RoomHost.tsx"

export interface ProjectPageHostProps {
  readonly projectId: string
  /** A link has led to this post. */
  readonly postId: string | null
  /** And to this thread. */
  readonly threadId: string | null
}

/** The room of a project with what stands beside it. */
export function ProjectPageHost({ projectId, postId, threadId }: ProjectPageHostProps) {
  const { id: userId } = useAuthenticatedSession().session.user
  return (
    <RoomHostProvider projectId={projectId}>
      <ProjectPanels projectId={projectId} userId={userId} askedThreadId={threadId}>
        <ProjectPage postId={postId} />
      </ProjectPanels>
    </RoomHostProvider>
  )
}
