import { z } from "zod"
import type { WorkModelConfig } from "#shared/service/chatWork.ts"
import {
  type WorkModelSelection,
  isSameOskaWorkModelSelection
} from "../../../../talk/composer/index.ts"

const storedWorkLandingModelSelectionSchema = z.object({
  /** The service's own choice at that time. */
  defaultModelAlias: z.string(),
  modelConfig: z.object({ model_alias: z.string(), reasoning_effort: z.string().optional() })
})

export interface StoredWorkLandingModelSelection {
  readonly defaultModelAlias: string
  readonly modelConfig: WorkModelSelection
}

/** Whether a selection is stored already. What was stored may be of another version. */
export function isSameStoredWorkLandingModelSelection(
  stored: unknown,
  { defaultModelAlias, modelConfig }: StoredWorkLandingModelSelection
): boolean {
  const { data } = storedWorkLandingModelSelectionSchema.safeParse(stored)
  return (
    data?.defaultModelAlias === defaultModelAlias &&
    isSameOskaWorkModelSelection(data.modelConfig, modelConfig)
  )
}

/** What a new work chat begins with. Once the service prefers another model, the old choice is over. */
export function getWorkLandingDefaultModelConfig({
  storedSelection,
  workModelConfigs
}: {
  readonly storedSelection: unknown
  readonly workModelConfigs: readonly WorkModelConfig[]
}): WorkModelConfig | null {
  const { data } = storedWorkLandingModelSelectionSchema.safeParse(storedSelection)
  if (!data || data.defaultModelAlias !== workModelConfigs[0]?.model_alias) return null
  const selection = data.modelConfig
  return workModelConfigs.find((config) => isSameOskaWorkModelSelection(config, selection)) ?? null
}
