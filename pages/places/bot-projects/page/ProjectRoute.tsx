import { useParams, useSearch } from "@tanstack/react-router"
import { PROJECT_POST_PARAM, PROJECT_THREAD_PARAM } from "../../../bots/projects/index.ts"
import { ProjectPageHost } from "./ProjectPageHost.tsx"

/** The page of one project. Nothing of one comes along to the next. */
export function ProjectRoute() {
  const { projectId }: Readonly<Record<string, string | undefined>> = useParams({ strict: false })
  const search: Readonly<Record<string, unknown>> = useSearch({ strict: false })
  return projectId === undefined ? null : (
    <ProjectPageHost
      key={projectId}
      projectId={projectId}
      postId={textOf(search[PROJECT_POST_PARAM])}
      threadId={textOf(search[PROJECT_THREAD_PARAM])}
    />
  )
}

const textOf = (value: unknown): string | null => (typeof value === "string" ? value : null)
