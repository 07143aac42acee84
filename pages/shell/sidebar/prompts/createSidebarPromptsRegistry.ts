import type { ComponentType } from "react"

export const DEFAULT_INELIGIBLE_CACHE_DURATION_MS = 24 * 60 * 60_000
export const DEFAULT_STORAGE_SCOPE = "account"

export interface SidebarPromptProps {
  /** The user does not want to see it again. */
  readonly onDismiss: () => void
}

/** Something that the sidebar offers to some of the users. */
export interface SidebarPromptDefinition<Context> {
  readonly id: string
  /** So long a prompt that does not apply is not looked at again. */
  readonly ineligibleCacheDurationMs?: number
  /** Prompts of one scope keep their records together. */
  readonly scope?: string
  readonly isEligible: (context: Context) => boolean | Promise<boolean>
  readonly load: () => Promise<{ readonly default: ComponentType<SidebarPromptProps> }>
}

export type SidebarPrompt<Context> = Required<SidebarPromptDefinition<Context>>

export interface SidebarPromptsRegistry<Context> {
  readonly id: string
  /** The first that applies is shown. */
  readonly getAllPrompts: () => readonly SidebarPrompt<Context>[]
  readonly getPrompt: (promptId: string) => SidebarPrompt<Context>
}

export function createSidebarPromptsRegistry<Context>(
  id: string,
  prompts: readonly SidebarPromptDefinition<Context>[]
): SidebarPromptsRegistry<Context> {
  const all = prompts.map((prompt) => ({
    ...prompt,
    ineligibleCacheDurationMs:
      prompt.ineligibleCacheDurationMs ?? DEFAULT_INELIGIBLE_CACHE_DURATION_MS,
    scope: prompt.scope ?? DEFAULT_STORAGE_SCOPE
  }))
  const byId = new Map(all.map((prompt) => [prompt.id, prompt]))
  if (byId.size < all.length) {
    throw new Error(`Sidebar prompts registry "${id}" contains duplicate IDs`)
  }
  return {
    id,
    getAllPrompts: () => all,
    getPrompt(promptId) {
      const prompt = byId.get(promptId)
      if (!prompt) throw new Error(`Unknown sidebar prompt: ${promptId}`)
      return prompt
    }
  }
}
