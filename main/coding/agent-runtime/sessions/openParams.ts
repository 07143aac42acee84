import type { AgentConfig } from "#shared/desktop/agent-runtime/settings.ts"
import { APP_SERVER_HISTORY_PAGE_SIZE } from "../history/requestOlderHistoryPage.ts"

export interface OpenOptions {
  readonly approvalPolicy?: string | undefined
  readonly agent?: string | undefined
}

export interface OpenParams {
  readonly agentConfig: AgentConfig
  readonly historyLimit: number
}

/**
 * How a session is opened in a folder. Attachments lie elsewhere: their folder counts as one of the
 * session's own, or the agent would have to ask before it looks at them.
 */
export const sessionOpenParams = (
  cwd: string,
  attachmentRoot: string | undefined,
  accessRoots: readonly string[],
  worktree: AgentConfig["worktree"] | undefined,
  options: OpenOptions = {}
): OpenParams => ({
  agentConfig: {
    cwd,
    workspaceRoots: [cwd, ...(attachmentRoot ? [attachmentRoot] : [])],
    ...(accessRoots.length > 0 && { accessRoots: [...accessRoots] }),
    ...(worktree && { worktree }),
    ...chosen(options),
    trustWorkspace: true
  },
  historyLimit: APP_SERVER_HISTORY_PAGE_SIZE
})

/** For a session without a folder. */
export const scratchOpenParams = (
  attachmentRoot: string | undefined,
  options: OpenOptions = {}
): OpenParams => ({
  agentConfig: {
    workspaceRoots: attachmentRoot ? [attachmentRoot] : [],
    ...chosen(options)
  },
  historyLimit: APP_SERVER_HISTORY_PAGE_SIZE
})

const chosen = ({ approvalPolicy, agent }: OpenOptions) => ({
  ...(approvalPolicy !== undefined && { approvalPolicy }),
  ...(agent !== undefined && { agent })
})
