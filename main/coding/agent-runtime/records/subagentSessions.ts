import type { AppServerChildSession } from "#shared/desktop/agent-runtime/sessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { codeSessionStatus } from "./codeSessionStatus.ts"
import { isoTime } from "./isoTime.ts"
import { sessionFromAppServerState } from "./sessionFromAppServerState.ts"

export interface SubagentParent {
  readonly codeSessionId: string
  readonly projectId: string
}

type Subagent = Pick<AppServerChildSession, "id" | "agentType" | "agentPath">

/** A subagent that nobody has looked into yet. Lists show it under the last name of its path. */
export function subagentSessionFromSummary(
  summary: AppServerChildSession,
  parent: SubagentParent
): CodeSession {
  return {
    id: summary.id,
    externalSessionId: summary.id,
    createdAt: isoTime(summary.createdAt),
    bumpedAt: isoTime(summary.updatedAt),
    currentHostKind: "local",
    projectId: parent.projectId,
    sources: [],
    loops: [],
    isArchived: false,
    isUnseen: false,
    hasWaitingSubagent: false,
    isAwaitingAnswer: false,
    pinnedAt: null,
    status: codeSessionStatus(summary.status),
    // The summary doesn't say what a blocked one waits for.
    ...(summary.status.type !== "blocked" && { waitKind: "idle" }),
    ...subagentIdentity(summary, parent)
  }
}

export function subagentSessionFromAppServerState(
  state: Pick<AppServerPublicState, "session" | "activeCallbacks">,
  subagent: Subagent,
  parent: SubagentParent
): CodeSession {
  return {
    ...sessionFromAppServerState(state, { id: subagent.id, projectId: parent.projectId }),
    // Its parent writes to it, so nothing waits for the user.
    ...(state.session.status.type === "failed" && { waitKind: "idle" }),
    ...subagentIdentity(subagent, parent)
  }
}

/** Sessions of this machine have direct children only, so the parent is the root, too. */
export const subagentIdentity = (
  { agentType, agentPath }: Pick<Subagent, "agentType" | "agentPath">,
  { codeSessionId }: Pick<SubagentParent, "codeSessionId">
): Pick<CodeSession, "agentName" | "lineage"> => ({
  agentName: agentType,
  lineage: {
    relation: "subagent",
    parentSessionId: codeSessionId,
    rootSessionId: codeSessionId,
    agentPath
  }
})
