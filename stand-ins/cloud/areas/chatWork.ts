import type { ChatWorkHandlers } from "#shared/service/chatWork.ts"
import type { Account } from "../people/Account.ts"

export const chatWork = (account: Account): ChatWorkHandlers => ({
  isMigrated: () => account.organization.featureFlags["chat_work_migrated"] === true
})
