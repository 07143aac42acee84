import type { TaskLoaderVariant } from "../../base/design-system/index.ts"
import { markdownToText } from "../../parts/markdown/index.ts"
import type { HarnessStep, StepConnector, StepPlugin } from "./HarnessStep.ts"
import { getOskaToolName } from "./tool-steps/agentTools.ts"

/** What one line says of many steps. */
export interface HarnessSummary {
  readonly state: HarnessSummaryState
  readonly activeStepCount: number
  /** How the line moves while the work goes on. */
  readonly loaderVariant?: TaskLoaderVariant | undefined
  readonly focusStepId?: string | undefined
  readonly center: HarnessCenter | null
  readonly durationMs?: number | undefined
  readonly integrations: readonly StepIntegration[]
  readonly pendingCallbackName?: string | undefined
  /** The agent that works for this one, and asks the user. */
  readonly waitingAgent?: string | undefined
}

export type HarnessSummaryState =
  | "thinking"
  | "working"
  | "waiting_for_connection"
  | "waiting_for_user"
  | "done"
  | "failed"
  | "interrupted"

/** What stands in the middle of the line. */
export type HarnessCenter =
  | { readonly kind: "commentary"; readonly text: string }
  | { readonly kind: "reasoning_excerpt"; readonly text: string }
  | { readonly kind: "step"; readonly step: HarnessStep }

/** A connector or plugin that steps have used. */
export type StepIntegration = { readonly key: string } & (
  | ({ readonly kind: "connector" } & StepConnector)
  | ({ readonly kind: "plugin" } & StepPlugin)
)

const loaderVariants: Readonly<Partial<Record<HarnessStep["kind"], TaskLoaderVariant>>> = {
  reasoning: "thinking",
  web_search: "web_search",
  news_search: "web_search",
  open_url: "web_search",
  generate_image: "generating_image",
  edit_image: "generating_image",
  command_tool: "executing_code",
  upgrade_sandbox: "oska_teleport"
}

export const getLoaderVariant = ({ kind }: HarnessStep): TaskLoaderVariant =>
  loaderVariants[kind] ?? "working"

/** Whole seconds, at least one; null while a time is missing. */
export function getHarnessStepsDurationMs(steps: readonly HarnessStep[]): number | null {
  const start = Math.min(...steps.map(({ startTime = Infinity }) => startTime))
  const end = Math.max(...steps.map(({ endTime = -Infinity }) => endTime))
  // Without a start or an end, the other one is on the wrong side of it.
  return end > start ? Math.max(1000, Math.round((end - start) / 1000) * 1000) : null
}

export function getCenterForStep(step: HarnessStep): HarnessCenter | null {
  if (step.kind !== "reasoning") return { kind: "step", step }
  const text = extractExcerpt(step.content)
  return text ? { kind: "reasoning_excerpt", text } : null
}

/** In characters: a thought grows with every word, and only its last sentence is shown. */
const EXCERPT_ROOM = 2000

function extractExcerpt(thought: string): string | null {
  const paragraphs = thought.slice(-EXCERPT_ROOM).split(/\n\s*\n/)
  for (const paragraph of paragraphs.toReversed()) {
    const sentence = extractLastSentence(markdownToText(paragraph))
    if (sentence) return sentence
  }
  return null
}

/** Shorter ones, such as "OK.", say nothing of the thought. */
const MIN_EXCERPT_LENGTH = 12

export function extractLastSentence(text: string): string | null {
  const sentences = text.split(/(?<=[.!?])\s+/)
  const last = sentences.findLast(
    (sentence) => /[.!?]$/.test(sentence) && sentence.length >= MIN_EXCERPT_LENGTH
  )
  return last ?? null
}

/**
 * Shows each new remark of the assistant once while it works. A remark that came while nothing went on
 * counts as seen.
 */
export function pickNextHarnessSummary(
  summary: HarnessSummary,
  steps: readonly HarnessStep[],
  seenCommentaryId: string | null
): { readonly summary: HarnessSummary; readonly seenCommentaryId: string | null } {
  const commentary = steps.findLast((step) => step.kind === "commentary")
  if (!commentary) return { summary, seenCommentaryId }
  const isWorking = summary.state === "thinking" || summary.state === "working"
  if (!isWorking) return { summary, seenCommentaryId: commentary.id }
  const text = markdownToText(commentary.content)
  if (commentary.id === seenCommentaryId || !text) return { summary, seenCommentaryId }
  return {
    summary: { ...summary, center: { kind: "commentary", text } },
    seenCommentaryId: commentary.id
  }
}

/** Each connector and plugin once. */
export function getHarnessSummaryIntegrations(
  steps: readonly HarnessStep[]
): readonly StepIntegration[] {
  const byKey = new Map<string, StepIntegration>()
  for (const integration of steps.flatMap(getIntegrationsForStep)) {
    if (!byKey.has(integration.key)) byKey.set(integration.key, integration)
  }
  return [...byKey.values()]
}

export function getIntegrationsForStep(step: HarnessStep): readonly StepIntegration[] {
  if (step.kind === "inspect_tool_output" || step.kind === "process_tool_output") {
    return step.sources.map(({ connectorDisplayName: name, connectorIconUrl: iconUrl }) => ({
      kind: "connector",
      key: `connector:${name.toLowerCase()}`,
      name,
      iconUrl
    }))
  }
  // It looks everywhere, and its hits name their sources themselves.
  if (isUnifiedSearchStep(step)) return []
  if (step.kind === "tool_call" && step.connector) {
    const { connector } = step
    return [{ ...connector, kind: "connector", key: `connector:${connector.name.toLowerCase()}` }]
  }
  const plugin = "plugin" in step ? step.plugin : undefined
  return plugin ? [{ ...plugin, kind: "plugin", key: `plugin:${plugin.name}` }] : []
}

/** One search through the web, the news and the user's libraries. */
export const isUnifiedSearchStep = (step: HarnessStep): boolean =>
  step.kind === "tool_call" && getOskaToolName(step.toolName) === "unified_search"
