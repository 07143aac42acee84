import { AGENTS_ROUTE } from "#shared/desktop/navigation/index.ts"
import { BOT_PAGE_ROUTE, OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"

export interface CodeSessionParams {
  readonly projectId: string
  readonly sessionId: string
}

const home = "/code"

/** Where the pages of code and bots are. */
export const codeRoutes = {
  home: () => home,
  project: ({ projectId }: Pick<CodeSessionParams, "projectId">) =>
    `${home}/${encodeURIComponent(projectId)}`,
  session: ({ projectId, sessionId }: CodeSessionParams) =>
    `${home}/${encodeURIComponent(projectId)}/${encodeURIComponent(sessionId)}`,
  /** The agents that a session can run under. */
  agents: () => `${home}/agents`,
  /** Where a session of this agent begins. */
  agentHome: ({ agentName }: { readonly agentName: string }) =>
    `${AGENTS_ROUTE}/${encodeURIComponent(agentName)}`,
  /** What agents ask, and whoever else does. */
  inbox: () => `${home}/inbox`,
  /** What looking back at one's own work has found. */
  selfReview: () => `${home}/self-review`,
  /** Takes a prompt from elsewhere into code. */
  handoff: () => `${home}/handoff`,
  /** The page of the bot that everybody has. */
  bot: () => BOT_PAGE_ROUTE,
  kivet: ({ botId }: { readonly botId: string }) =>
    botId === OSKA_BOT_ID ? BOT_PAGE_ROUTE : `${BOT_PAGE_ROUTE}/${encodeURIComponent(botId)}`,
  plugins: () => `${home}/plugins`
}
