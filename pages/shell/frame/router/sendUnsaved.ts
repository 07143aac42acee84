/*
 * Starts five senders for one account side by side and finishes when all of them have settled.
 */
import { sendLeftBotDocuments } from "../../../bots/documents/index.ts"
import { sendLeftBotMessages } from "../../../bots/thread/index.ts"
import { sendUnsavedAgents } from "../../../places/agents/index.ts"
import { sendUnsavedKnowledge } from "../../../places/knowledge/index.ts"
import { sendUnsavedLibraryTexts } from "../../../places/libraries/index.ts"
import type { Account } from "../../../service/kept/index.ts"

/** Most people have nothing of the kind. */
export async function sendUnsaved(account: Account): Promise<void> {
  // One that rejects neither cuts the wait for the others short nor reaches the caller, who learns
  // nothing of the failure.
  await Promise.allSettled([
    sendUnsavedAgents(account),
    sendUnsavedKnowledge(account),
    sendUnsavedLibraryTexts(account),
    sendLeftBotMessages(account),
    sendLeftBotDocuments(account)
  ])
}
