/*
 * Turns the state of an effect into the texts and flags that the chunk builders share. The status
 * picks the source: the error message, the completed output read by its kind, or what has been
 * printed so far. Outputs are read with safeParse, so one of an unexpected shape falls back to
 * plain formatting instead of throwing.
 */
import {
  EffectDisplayAdvisoriesSchema,
  SubagentOutputSchema,
  WebFetchOutputSchema
} from "#shared/desktop/agent-runtime/effects.ts"
import type { EntryOf } from "../Entry.ts"

type Effect = EntryOf<"effect">

/** It does nothing more. */
export const terminalEffect = ({ state: { status } }: Pick<Effect, "state">): boolean =>
  status === "completed" || status === "failed" || status === "cancelled" || status === "skipped"

/** What came of an effect, in words. */
export function effectResult({ detail, state }: Pick<Effect, "detail" | "state">) {
  switch (state.status) {
    case "failed":
      return state.error?.message
    case "completed":
      return completedEffectResult(detail.kind, state)
    case "running":
    case "blocked":
    case "cancelled":
      // An empty text becomes undefined, so that a step which printed nothing has no result.
      return state.outputText || undefined
    default:
      return undefined
  }
}

export function completedEffectResult(
  kind: string,
  { output, outputText }: Pick<Effect["state"], "output" | "outputText">
): string | undefined {
  // Printed text is passed over for a subagent: its response counts, or else the formatted output.
  if (kind === "subagent") {
    return SubagentOutputSchema.safeParse(output).data?.response ?? formatEffectOutput(output)
  }
  // Printed text wins over the structured output, even for a fetched page.
  if (outputText) return outputText
  const page = kind === "web_fetch" ? WebFetchOutputSchema.safeParse(output).data : undefined
  return page?.content ?? formatEffectOutput(output)
}

const formatEffectOutput = (output: unknown): string | undefined =>
  typeof output === "string" || output == null
    ? (output ?? undefined)
    : JSON.stringify(output, null, 2)

/** What it says beside its result. */
export function effectAdvisories({ state: { display } }: Pick<Effect, "state">) {
  const { warnings, approvalNote } = EffectDisplayAdvisoriesSchema.safeParse(display).data ?? {}
  return {
    ...(warnings && warnings.length > 0 && { warnings }),
    ...(approvalNote && { approvalNote })
  }
}
