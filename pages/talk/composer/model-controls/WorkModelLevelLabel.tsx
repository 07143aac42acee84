/*
 * Names a work model config by its reasoning effort, or by its display name where no effort is
 * given.
 */
import type { WorkModelConfig } from "#shared/service/chatWork.ts"
import { ReasoningEffortLabel } from "./ReasoningEffortLabel.tsx"

export function WorkModelLevelLabel({ config }: { readonly config: WorkModelConfig }) {
  return config.reasoning_effort === undefined ? (
    config.model_display_name
  ) : (
    <ReasoningEffortLabel effort={config.reasoning_effort} />
  )
}
