import { AppServerResponseError } from "../../../agent-runtime/index.ts"
import type { SessionsBackend } from "./SessionsBackend.ts"

/** A page that still shows the session in another project has to look again. */
export async function requireProject(
  { projects }: SessionsBackend,
  session: { readonly codeSessionId: string; readonly projectId: string },
  projectId: string
): Promise<void> {
  if (session.projectId === projectId) return
  if (session.projectId === (await projects.currentProjectId(projectId))) return
  const message = `Session ${session.codeSessionId} is not in project ${projectId}`
  throw new AppServerResponseError("not_found", message)
}
