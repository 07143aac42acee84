import { AGENTS_ROUTE } from "#shared/desktop/navigation/index.ts"
import { captureMessage } from "../../../base/telemetry/index.ts"
import { codeRoutes, type CodeSessionParams } from "./codeRoutes.ts"

const agents = `${AGENTS_ROUTE}/`

/** The code session that a path names, if it names one. */
export function getSessionIdFromPathname(pathname: string): string | undefined {
  const pieces = pathname.split("/")
  const last = pieces.at(-1)
  if (!last || pieces.length !== piecesOfSession(pathname)) return undefined
  try {
    return decodeURIComponent(last)
  } catch {
    return undefined
  }
}

/** Counting the empty piece before the first slash. */
function piecesOfSession(pathname: string): number | undefined {
  if (pathname.startsWith(`${codeRoutes.home()}/`)) return 4
  return pathname.startsWith(agents) ? 5 : undefined
}

/** The named agent whose session a path shows, or null. */
export function getAgentScope(pathname: string): string | null {
  const agent = readRawAgent(pathname)
  if (!agent) return null
  try {
    return decodeURIComponent(agent)
  } catch (error) {
    reportMalformedAgentName(agent, error)
    return null
  }
}

const reportedAgents = new Set<string>()

/** Once for each name, however often the address is read. */
export function reportMalformedAgentName(agentName: string, error: unknown): void {
  if (reportedAgents.has(agentName)) return
  reportedAgents.add(agentName)
  captureMessage("Malformed agent name in Code route", {
    level: "warning",
    fingerprint: ["code-route-malformed-agent-name"],
    extra: { agentName, error: String(error) }
  })
}

/** Whether a path shows this session of any named agent. */
export function isAgentSessionRoute(pathname: string, params: CodeSessionParams): boolean {
  const agent = readRawAgent(pathname)
  const session = codeRoutes.session(params).slice(codeRoutes.home().length)
  return Boolean(agent) && pathname === `${agents}${agent}${session}`
}

const readRawAgent = (pathname: string): string | undefined =>
  pathname.startsWith(agents) ? pathname.slice(agents.length).split("/")[0] : undefined
