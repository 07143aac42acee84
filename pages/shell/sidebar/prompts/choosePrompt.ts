/*
 * Walks through a registry's prompts in their order and returns the first that applies, or null.
 * Stored records spare it questions already answered, and each new refusal is recorded for the
 * next time.
 */
import { captureException } from "../../../base/telemetry/index.ts"
import type { SidebarPrompt, SidebarPromptsRegistry } from "./createSidebarPromptsRegistry.ts"
import type { PromptRecord } from "./promptRecord.ts"
import { readPromptRecord, writePromptStatus } from "./promptRecords.ts"

export interface PromptChoice<Context> {
  readonly registry: SidebarPromptsRegistry<Context>
  readonly eligibilityContext: Context
  readonly storageIdentity: string
}

/** The first prompt that applies to the user and was not dismissed. */
export async function choosePrompt<Context>({
  registry,
  eligibilityContext,
  storageIdentity
}: PromptChoice<Context>): Promise<SidebarPrompt<Context> | null> {
  // One after the other, so a later prompt is not asked while an earlier one may still apply.
  for (const prompt of registry.getAllPrompts()) {
    const place = { registryId: registry.id, scope: prompt.scope, storageIdentity }
    if (!isWorthAsking(readPromptRecord(place, prompt.id), prompt.ineligibleCacheDurationMs)) {
      continue
    }
    try {
      if (await prompt.isEligible(eligibilityContext)) return prompt
      writePromptStatus(place, prompt.id, "not_eligible")
    } catch (error) {
      // Nobody knows, so it is asked again the next time.
      captureException(error, { tags: { source: "sidebar_prompts" } })
    }
  }
  return null
}

/**
 * A dismissed prompt is not asked again, however old its record. With a duration of 1000 ms, a
 * refusal recorded at 5000 holds until 5999, and at 6000 the prompt is asked again.
 */
const isWorthAsking = (record: PromptRecord | undefined, ineligibleForMs: number): boolean =>
  !record ||
  (record.status.state === "not_eligible" && Date.now() - record.status.at >= ineligibleForMs)
