import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { LocalSession, RpcAppServerConnection } from "../../agent-runtime/index.ts"
import type { AppServerSessionId, LocalBackend } from "./LocalBackend.ts"

type Sessions = Pick<LocalBackend, "attachedSessions" | "catalogue" | "catalogueConnection">

export interface FoundSession extends LocalSession {
  /** Requests about the session go there. */
  readonly connection: RpcAppServerConnection
  readonly isAttached: boolean
  readonly appServerSessionId: AppServerSessionId
}

/** A session as it is now, open or stored. Opens nothing. */
export async function findSession(
  { attachedSessions, catalogue, catalogueConnection }: Sessions,
  id: string
): Promise<FoundSession> {
  const active = attachedSessions.get(id)
  const { codeSessionId, projectId, state } = active ?? (await catalogue.readLocalSession(id))
  return {
    codeSessionId,
    projectId,
    state,
    connection: active?.connection ?? (await catalogueConnection()),
    isAttached: active !== undefined,
    appServerSessionId: state.session.id as AppServerSessionId
  }
}

/** Its record after a change that was asked of the runtime. Lists hear of it. */
export async function readChangedSession(
  {
    attachedSessions,
    catalogue,
    publishing,
    sessionFor
  }: Pick<Sessions, "attachedSessions" | "catalogue"> &
    Pick<LocalBackend, "sessionFor"> & {
      readonly publishing: Pick<LocalBackend["publishing"], "publishSessionUpdated">
    },
  id: string
): Promise<CodeSession> {
  catalogue.invalidatePersistedSession(id)
  const active = attachedSessions.get(id)
  if (active) {
    // What it tells of itself comes from there, too.
    await active.resync()
    return sessionFor(active.state, active.projectId, active.codeSessionId)
  }
  const { codeSessionId, projectId, state } = await catalogue.readLocalSession(id)
  const session = sessionFor(state, projectId, codeSessionId)
  publishing.publishSessionUpdated(session)
  return session
}
