/** The agents of chats. Those of code sessions have a page of their own. */
export const AGENTS_PATH = "/chat-agents"

export const getAgentPath = (agentId: string): string =>
  `${AGENTS_PATH}/${encodeURIComponent(agentId)}`
