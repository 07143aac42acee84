/*
 * Reads the project's id from the route and the asked post and thread from the link, and hands
 * them to ProjectPageHost.
 */
import { useParams } from "@tanstack/react-router"
import { PROJECT_POST_PARAM, PROJECT_THREAD_PARAM } from "../../../bots/projects/index.ts"
import { useAskedParam } from "../../../service/navigation/index.ts"
import { ProjectPageHost } from "./ProjectPageHost.tsx"

/** The page of one project. Nothing of one comes along to the next. */
export function ProjectRoute() {
  // With strict off the params are not tied to one route, so the id may be missing, and then
  // nothing is drawn.
  const { projectId }: Readonly<Record<string, string | undefined>> = useParams({ strict: false })
  // The key remounts the whole page when the id changes, so state such as the posted count starts
  // anew.
  return projectId === undefined ? null : <LinkedProject key={projectId} projectId={projectId} />
}

const LinkedProject = ({ projectId }: { readonly projectId: string }) => (
  <ProjectPageHost
    projectId={projectId}
    askedPost={useAskedParam(PROJECT_POST_PARAM)}
    askedThread={useAskedParam(PROJECT_THREAD_PARAM)}
  />
)
