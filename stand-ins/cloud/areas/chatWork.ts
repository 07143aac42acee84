/*
 * Tells which models the work surface offers and whether the account's organization has moved to
 * it. The models are a fixed list, the same for every account.
 */
import type { ChatWorkHandlers } from "#shared/service/chatWork.ts"
import type { Account } from "../people/Account.ts"

/**
 * An alias alone does not identify an entry: the large model stands here twice, with medium and
 * with high effort. Use alias and effort together.
 */
const modelConfigs = [
  {
    model_alias: "oska-large-latest",
    reasoning_effort: "medium",
    model_display_name: "Oska Large",
    model_selector_description: { en: "For everyday work" }
  },
  {
    model_alias: "oska-large-latest",
    reasoning_effort: "high",
    model_display_name: "Oska Large",
    model_selector_description: { en: "Slower, and better at long tasks" }
  },
  {
    model_alias: "oska-small-latest",
    reasoning_effort: "low",
    model_display_name: "Oska Small",
    model_selector_description: { en: "Short tasks, done at once" }
  }
]

export const chatWork = (account: Account): ChatWorkHandlers => ({
  modelConfigs: () => modelConfigs,
  // A flag that is missing, or is anything but true, counts as not migrated.
  isMigrated: () => account.organization.featureFlags["chat_work_migrated"] === true
})
