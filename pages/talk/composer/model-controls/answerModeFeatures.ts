import type { AnswerMode } from "../input-data/ChatInputData.ts"

export const agenticFastFeature = "agentic-fast"
export const agenticHarnessFeature = "agentic-harness"
export const deepResearchFeature = "deep-research"
const reasoningFeature = "reasoning"

/** There is one for each kind of reasoning, such as "reasoning-high". */
export const isReasoningFeature = (feature: string): boolean =>
  feature === reasoningFeature || feature.startsWith(`${reasoningFeature}-`)

const featuresOfMode: Readonly<Record<AnswerMode, readonly string[]>> = {
  fast: [],
  think: [reasoningFeature],
  research: [deepResearchFeature]
}

/** What a chat has switched on, with the answer mode's own features in place of another mode's. */
export function applyAnswerModeToChatFeatures({
  features,
  mode
}: {
  readonly features: readonly string[]
  readonly mode: AnswerMode
}): string[] {
  const others = features.filter(
    (feature) =>
      feature !== agenticFastFeature &&
      feature !== deepResearchFeature &&
      !isReasoningFeature(feature)
  )
  return [...new Set([...others, ...featuresOfMode[mode]])]
}

/** Work always runs through the harness, which decides by itself how much to think. */
export function normalizeWorkModeFeatures(features: readonly string[]): string[] {
  const others = features.filter(
    (feature) =>
      feature !== agenticFastFeature &&
      feature !== agenticHarnessFeature &&
      feature !== deepResearchFeature &&
      !isReasoningFeature(feature)
  )
  const isFast = features.includes(agenticFastFeature)
  return [...new Set([...others, ...(isFast ? [agenticFastFeature] : []), agenticHarnessFeature])]
}

/** What a new work chat has switched on, of the features that the user may use. */
export function getWorkModeDefaultFeatures(
  enabledFeatures: readonly string[],
  { mode = "fast" }: { readonly mode?: AnswerMode } = {}
): string[] {
  const isFast = mode === "fast" && enabledFeatures.includes(agenticFastFeature)
  const others = enabledFeatures.filter((feature) => feature !== agenticFastFeature)
  return normalizeWorkModeFeatures(isFast ? [...others, agenticFastFeature] : others)
}
