import { useState } from "react"
import { z } from "zod"
import { useAccountId } from "../../../service/account/index.ts"
import { readStoredJson, writeStoredJson } from "../../projects/index.ts"

const HostKindSchema = z.enum(["local", "cloud-sandbox"])

/** With what the next new session begins, as it was chosen for the last one. */
const ComposerConfigSchema = z.looseObject({
  useWorktree: z.boolean().default(false),
  hostKind: HostKindSchema.optional(),
  /** By project, where its last session worked. */
  placements: z
    .record(z.string(), z.object({ hostKind: HostKindSchema, worktree: z.boolean() }))
    .optional(),
  modelId: z.string().optional(),
  reasoningEffort: z.string().optional(),
  /** By place and project: what an agent may do in one folder, it may not do in the next. */
  approvalPolicies: z.record(z.string(), z.string()).optional()
})
export type ComposerConfig = z.infer<typeof ComposerConfigSchema>

export const DEFAULT_COMPOSER_CONFIG: ComposerConfig = { useWorktree: false }
export const CODE_CHAT_INPUT_STORAGE_KEY = "code-composer"

const StoredSchema = z.looseObject({ composerConfig: ComposerConfigSchema.optional() })
type ConfigStorage = Pick<Storage, "getItem" | "setItem">

const readStored = (storage: ConfigStorage): z.infer<typeof StoredSchema> =>
  readStoredJson(storage, CODE_CHAT_INPUT_STORAGE_KEY, StoredSchema) ?? {}

export const readStoredComposerConfig = (storage: ConfigStorage | null): ComposerConfig => ({
  ...DEFAULT_COMPOSER_CONFIG,
  ...(storage && readStored(storage).composerConfig)
})

export function writeStoredComposerConfigFields(
  storage: ConfigStorage | null,
  fields: Partial<ComposerConfig>
): void {
  if (!storage) return
  const stored = readStored(storage)
  const composerConfig = { ...stored.composerConfig, ...fields }
  // Without room it holds for as long as the page lasts.
  writeStoredJson(storage, CODE_CHAT_INPUT_STORAGE_KEY, { ...stored, composerConfig })
}

/** So many places are remembered, those that were chosen for last. */
const mostPlaces = 200

/** With what was chosen for one place. */
export function withChoice<Choice>(
  choices: Readonly<Record<string, Choice>> | undefined,
  place: string,
  choice: Choice
): Record<string, Choice> {
  const { [place]: _, ...others } = choices ?? {}
  return Object.fromEntries([...Object.entries(others).slice(1 - mostPlaces), [place, choice]])
}

/** The next account at this machine begins with its own. */
const storageOf = (accountId: string): ConfigStorage => ({
  getItem: (key) => localStorage.getItem(`${key} ${accountId}`),
  setItem: (key, value) => localStorage.setItem(`${key} ${accountId}`, value)
})

export function useComposerConfig(): readonly [
  ComposerConfig,
  (fields: Partial<ComposerConfig>) => void
] {
  const storage = storageOf(useAccountId())
  const [config, setConfig] = useState(() => readStoredComposerConfig(storage))
  const change = (fields: Partial<ComposerConfig>): void => {
    writeStoredComposerConfigFields(storage, fields)
    setConfig((now) => ({ ...now, ...fields }))
  }
  return [config, change]
}
