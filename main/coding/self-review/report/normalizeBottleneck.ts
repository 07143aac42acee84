import {
  findingLayers,
  fixKinds,
  type FindingEvidence,
  type SporleFinding
} from "#shared/desktop/self-review/findings.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { clip } from "../clip.ts"
import type { SessionIndexEntry } from "../SessionIndexEntry.ts"

const MAX_ID_LENGTH = 200
const MAX_EVIDENCE = 6
const MAX_SUMMARY_LENGTH = 280
const MAX_STEPS = 8

/** Brings a finding as the agent wrote it into shape. What can't be mended is left for the schema to refuse. */
export function normalizeBottleneck(
  candidate: unknown,
  position: number,
  sessions: readonly SessionIndexEntry[]
): unknown {
  if (!isRecord(candidate)) return candidate
  const { id, title, layer, severity, sessionCount, projectId } = candidate
  const evidence = listOf(candidate["evidence"])
    .flatMap((item) => normalizeEvidence(item, sessions))
    .slice(0, MAX_EVIDENCE)
  return {
    id: isText(id) && id !== "" && id.length <= MAX_ID_LENGTH ? id : `bottleneck-${position + 1}`,
    title: isText(title) ? clip(title) : null,
    layer: oneOf(findingLayers, layer) ?? "interaction",
    severity,
    ...summaryAndDetails(candidate["summary"], candidate["details"]),
    evidence,
    sessionCount: toCount(sessionCount),
    project: projectById(projectId, sessions) ?? soleProject(evidence),
    fix: normalizeFix(candidate["fix"])
  }
}

/** One item, or none when nothing is quoted. */
function normalizeEvidence(
  item: unknown,
  sessions: readonly SessionIndexEntry[]
): readonly FindingEvidence[] {
  const { quote, sessionId } = isRecord(item) ? item : { quote: item, sessionId: null }
  if (!isText(quote) || quote.trim() === "") return []
  const session = sessions.find(({ id }) => id === sessionId)
  return [
    {
      quote: clip(quote),
      session: session
        ? { id: session.id, title: session.title, project: projectOf(session) }
        : null
    }
  ]
}

/** A summary that is too long moves into the details, unless the agent wrote some. */
function summaryAndDetails(
  summary: unknown,
  details: unknown
): Pick<SporleFinding, "summary" | "details"> {
  const whole = isText(summary) ? summary.trim() : ""
  const given = isText(details) ? clip(details) : ""
  if (whole.length <= MAX_SUMMARY_LENGTH) return { summary: whole || null, details: given }
  return { summary: clip(whole, MAX_SUMMARY_LENGTH), details: given || clip(whole) }
}

function normalizeFix(fix: unknown): unknown {
  if (!isRecord(fix)) return fix
  const { kind, summary, steps, doneWhen } = fix
  return {
    kind: oneOf(fixKinds, kind) ?? "habit",
    summary: isText(summary) ? clip(summary) : null,
    steps: listOf(steps)
      .filter(isText)
      .slice(0, MAX_STEPS)
      .map((step) => clip(step)),
    doneWhen: isText(doneWhen) ? clip(doneWhen) : ""
  }
}

/** JSON has numbers such as 1e999, which are none that a count can be. */
function toCount(value: unknown): number {
  const count = typeof value === "number" ? Math.round(value) : 0
  return Number.isSafeInteger(count) ? Math.max(0, count) : 0
}

function projectById(
  projectId: unknown,
  sessions: readonly SessionIndexEntry[]
): SporleFinding["project"] {
  const session = sessions.find(({ project }) => project.id === projectId)
  return session ? projectOf(session) : null
}

/** The project that all quotes come from. One of an unknown session speaks for none and against none. */
function soleProject(evidence: readonly FindingEvidence[]): SporleFinding["project"] {
  const [first, ...others] = evidence.flatMap(({ session }) => session?.project ?? [])
  return first && others.every(({ id }) => id === first.id) ? first : null
}

const projectOf = ({ project: { id, name } }: SessionIndexEntry) => ({ id, name })

const isText = (value: unknown): value is string => typeof value === "string"

const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : [])

const oneOf = <Value>(values: readonly Value[], value: unknown): Value | undefined =>
  values.find((each) => each === value)
