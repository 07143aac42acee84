import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { AskedParam } from "../../../service/navigation/index.ts"
import { ProjectPanels } from "../tabs/ProjectPanels.tsx"
import { ProjectPage } from "./ProjectPage.tsx"
import { RoomHostProvider } from "./RoomHost.tsx"

export interface ProjectPageHostProps {
  readonly projectId: string
  /** A link has led to this post. */
  readonly askedPost: AskedParam | null
  /** And to this thread. */
  readonly askedThread: AskedParam | null
}

/** The room of a project with what stands beside it. */
export function ProjectPageHost({ projectId, askedPost, askedThread }: ProjectPageHostProps) {
  const { id: userId } = useAuthenticatedSession().session.user
  return (
    <RoomHostProvider projectId={projectId}>
      <ProjectPanels projectId={projectId} userId={userId} askedThread={askedThread}>
        <ProjectPage askedPost={askedPost} />
      </ProjectPanels>
    </RoomHostProvider>
  )
}
