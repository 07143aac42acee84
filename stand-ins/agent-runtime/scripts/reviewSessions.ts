/*
 * Goes through the transcripts listed in `sessions.json` and writes what stands out to
 * `report.json`. One pass collects quotes of failed steps, of requests and of brief requests; the
 * functions at the end turn each group into a finding. A transcript gives at most one failure and
 * one request, which is why the amount of evidence can serve as the number of sessions.
 */
import { z } from "zod"
import { readFile } from "../tools/files/readFile.ts"
import { writeFile } from "../tools/files/writeFile.ts"
import { withAgent, type Agent } from "./Agent.ts"
import type { Script } from "./Script.ts"

const indexSchema = z.array(z.object({ id: z.string(), path: z.string() }))

/** In characters. So little hardly says when the work is done. */
const BRIEF_LENGTH = 40

interface Quote {
  readonly quote: string
  readonly sessionId: string
}

/** Reads the transcripts that the desktop has put into the folder, and writes down what comes back in them. */
export const reviewSessions: Script = {
  words: /^review the user's coding sessions/i,
  run: withAgent(async (agent) => {
    const index = await agent.use(readFile, { filePath: agent.pathOf("sessions.json") })
    if (index.value === undefined) return `I can't read the list of sessions. ${index.failure}`
    // A list that isn't JSON, or has an entry without `id` or `path`, throws here and ends the run
    // before anything is written.
    const sessions = indexSchema.parse(JSON.parse(index.value))
    const failures: Quote[] = []
    const briefRequests: Quote[] = []
    const requests = new Map<string, Quote[]>()
    for (const { id: sessionId, path } of sessions) {
      const { value: text = "" } = await agent.use(readFile, { filePath: agent.pathOf(path) })
      // Takes the first such line as a whole: `Tool Build (failed: exit 1)` is quoted as it
      // stands.
      const failed = /^Tool .+? \(failed.*$/m.exec(text)?.[0]
      if (failed) failures.push({ quote: failed, sessionId })
      // Takes the first line of text after a user heading and an empty line. Further lines of the
      // request don't count, neither for its length nor for comparing it.
      const request = /^## user.*\n\n(.+)$/m.exec(text)?.[1]
      if (!request) continue
      const quote = { quote: request, sessionId }
      // Requests are the same only when they match to the letter, so "Run tests" and "run tests"
      // are two.
      requests.set(request, [...(requests.get(request) ?? []), quote])
      if (request.length < BRIEF_LENGTH) briefRequests.push(quote)
    }
    const repeated = [...requests.values()].filter(({ length }) => length > 1)
    // The findings go from high to low severity. An empty group is left out, so that no finding
    // comes without evidence.
    return writeReport(agent, [
      ...(failures.length > 0 ? [failingTools(failures)] : []),
      ...repeated.map(repeatedRequest),
      ...(briefRequests.length > 0 ? [briefRequest(briefRequests)] : [])
    ])
  })
}

/**
 * The headline depends only on whether there are findings, and an empty list is still written as a
 * report.
 */
async function writeReport(agent: Agent, bottlenecks: readonly object[]): Promise<string> {
  const headline =
    bottlenecks.length > 0 ? "Some work is done more than once" : "Nothing stands out"
  const { failure } = await agent.use(writeFile, {
    filePath: agent.pathOf("report.json"),
    content: JSON.stringify({ headline, bottlenecks }, null, 2)
  })
  return failure ?? `The report has ${bottlenecks.length} findings.`
}

const failingTools = (evidence: readonly Quote[]) => ({
  id: "failing-tools",
  title: "Steps fail and are tried again",
  layer: "tooling",
  severity: "high",
  summary: "Agents lose time with steps that can't work.",
  evidence,
  sessionCount: evidence.length,
  fix: { kind: "script", summary: "Make the step work", steps: ["Run it by hand", "Mend it"] }
})

/**
 * `place` is the position that `map` passes, counted from 0, so the first id is
 * `repeated-request-1` and no two are alike.
 */
const repeatedRequest = (evidence: readonly Quote[], place: number) => ({
  id: `repeated-request-${place + 1}`,
  title: "The same is asked for again and again",
  layer: "interaction",
  severity: "medium",
  summary: `It was asked for in ${evidence.length} sessions.`,
  evidence,
  sessionCount: evidence.length,
  fix: { kind: "script", summary: "Let a script do it", steps: [], doneWhen: "Nobody asks for it" }
})

const briefRequest = (evidence: readonly Quote[]) => ({
  id: "brief-requests",
  title: "Requests don't say when the work is done",
  layer: "context",
  severity: "low",
  summary: "Agents have to guess what is wanted.",
  evidence,
  sessionCount: evidence.length,
  fix: { kind: "habit", summary: "Say what should be true in the end", steps: [], doneWhen: "" }
})
