import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { parseWorkflowExecutionId } from "#shared/records/bots/botIds.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"

/** Where the answers of this machine's user stand. */
export interface BotCards {
  readonly user: AccountIdentity
  /** This installation, as cards name it. */
  readonly clientId: string
  /** Null when there is none. Fails when nobody can tell. */
  readonly readCard: (card: {
    readonly botId: string
    readonly inboxItemId: string
  }) => Promise<InboxItem | null>
}

/** What a bot wants to begin here. */
export interface BotStart {
  readonly botWorkflowId: string
  /** The id of the card that must have allowed exactly this. */
  readonly idempotencyKey: string
  readonly prompt: string
  readonly checkout?:
    | { readonly kind: string; readonly path?: string | undefined }
    | null
    | undefined
}

/** The user has not allowed it. */
export class BotWorkDeclined extends Error {}

/** It can't be told or done now, and may be later. */
export class BotWorkWaits extends Error {}

/**
 * The folder in which the user lets this bot begin with these words. Nothing else lets a bot work here, whoever
 * asks for it: fails with `BotWorkDeclined`, and with `BotWorkWaits` where the card can't be read.
 */
export async function readAllowedFolder(cards: BotCards, order: BotStart): Promise<string> {
  const { botWorkflowId, idempotencyKey, prompt, checkout } = order
  const { user, clientId, readCard } = cards
  const bot = parseWorkflowExecutionId(botWorkflowId)
  if (bot?.userId !== user.userId || bot.workspaceId !== user.workspaceId) {
    throw new BotWorkDeclined("The bot is not one of whoever is signed in")
  }
  const card = await readCard({ botId: bot.botId, inboxItemId: idempotencyKey }).catch(
    (cause: unknown) => {
      throw new BotWorkWaits("Nobody can tell what the user has allowed", { cause })
    }
  )
  const isAllowed =
    card?.inboxItemId === idempotencyKey &&
    card.kind === "approval" &&
    card.source === "code_local" &&
    card.status === "answered" &&
    card.decision === "allow" &&
    card.clientId === clientId &&
    card.prompt === prompt &&
    card.folder != null &&
    checkout?.kind === "directory" &&
    checkout.path === card.folder
  if (!isAllowed) throw new BotWorkDeclined("The user has not allowed this work")
  return card.folder!
}
