/*
 * Gives components a function that tracks events together with the project, session and repo they
 * belong to.
 */
import { useCallback } from "react"
import { track } from "../../base/telemetry/index.ts"

const SURFACE = "code"

export interface CodeTelemetryContext {
  readonly projectId?: string | undefined
  readonly sessionId?: string | undefined
  readonly repoId?: string | undefined
}

type TrackedName = Parameters<typeof track>[0]
type Fields = NonNullable<Parameters<typeof track>[1]>

/** What every event of coding says. */
export const buildCodeTelemetryEnvelope = ({
  projectId,
  sessionId,
  repoId
}: CodeTelemetryContext) => ({
  surface: SURFACE,
  ...(projectId !== undefined && { project_id: projectId }),
  ...(sessionId !== undefined && { session_id: sessionId }),
  ...(repoId !== undefined && { repo_id: repoId })
})

export function useCodeTelemetry({ projectId, sessionId, repoId }: CodeTelemetryContext = {}) {
  // The envelope is spread last, so properties can't replace its fields. An override wins over the
  // hook's context even when undefined: { sessionId: undefined } leaves session_id out. The
  // function stays the same while the three ids do, even if the context object is a new one.
  const trackCodeEvent = useCallback(
    (name: TrackedName, properties: Fields = {}, overrideContext: CodeTelemetryContext = {}) =>
      track(name, {
        ...properties,
        ...buildCodeTelemetryEnvelope({ projectId, sessionId, repoId, ...overrideContext })
      }),
    [projectId, sessionId, repoId]
  )
  return { trackCodeEvent }
}
