/** The bot that every user has: their chief. It has the same id in every workspace. */
export const OSKA_BOT_ID = "oska"

/** Where the chief's page is. Pages of other bots lie below it, under their ids. */
export const BOT_PAGE_ROUTE = "/bots"

/** Pages below the bots' address that are no bots. */
const reserved: ReadonlySet<string> = new Set([
  "new",
  "projects",
  "documents",
  "routines",
  "computer"
])

/** Words in lower case with single hyphens: two of them keep the parts of a longer id apart. */
const BOT_ID = /^[a-z0-9]+(?:-[a-z0-9]+)*$/

export const isBotId = (id: string): boolean =>
  id.length <= 80 && BOT_ID.test(id) && !reserved.has(id)

export const WORKFLOW_NAME = "dadivud"

export interface WorkflowExecution {
  readonly userId: string
  readonly workspaceId: string | null
  readonly botId: string
}

/** Whose bot a run of the service is. Null for what isn't the id of such a run. */
export function parseWorkflowExecutionId(id: string): WorkflowExecution | null {
  const [name, ...parts] = id.split("--")
  if (name !== WORKFLOW_NAME || parts.length < 2 || parts.length > 3) return null
  const botId = parts.at(-1)!
  const userId = parts[0]!
  const workspaceId = parts.length === 3 ? parts[1]! : null
  if (!isBotId(botId) || userId === "" || workspaceId === "") return null
  return { userId, workspaceId, botId }
}

export const toWorkflowExecutionId = ({ userId, workspaceId, botId }: WorkflowExecution): string =>
  [WORKFLOW_NAME, userId, ...(workspaceId === null ? [] : [workspaceId]), botId].join("--")
