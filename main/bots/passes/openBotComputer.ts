import { isSameAccount, type AccountIdentity } from "#shared/desktop/account/index.ts"
import type { Installation } from "#shared/desktop/bots/rpc.ts"
import { readInbox } from "#shared/records/bots/InboxItem.ts"
import type { BotCards, CodeHost, DadiVudHost } from "../../coding/code-backend/index.ts"
import { accountKey, type AccountReads } from "../../service/account/index.ts"
import type { DadiVudClient } from "../dadiVudClient.ts"
import type { BotComputer } from "./BotComputer.ts"

export interface BotComputerOptions extends Installation {
  readonly user: AccountIdentity
  readonly client: DadiVudClient
  readonly coding: CodeHost
  readonly readAccount: AccountReads["readAccount"]
  /** Aborted when it is another user's turn. */
  readonly signal: AbortSignal
}

/** What codes on this machine, as far as it does so for this user. */
export function openBotComputer(options: BotComputerOptions): BotComputer {
  const { clientId, machine, user, client, coding, readAccount, signal } = options
  const cards: BotCards = {
    user,
    clientId,
    async readCard(card) {
      // The chief has the same id everywhere: a card of another workspace is none for this user here.
      const account = await readAccount({ isPatient: true })
      if (!account || !isSameAccount(account.identity, user)) {
        throw new Error("Nobody can say whether the same user is still there")
      }
      return readInbox([await client.inbox.item.query(card)])[0] ?? null
    }
  }

  const findHost = async (): Promise<DadiVudHost | null> => {
    const running = coding.activeRunningBackend
    // For a moment it may still be that of the previous account.
    const isOwn = running !== null && (await running.host.owner()) === accountKey(user)
    return isOwn && !signal.aborted ? running.dadiVudHost : null
  }
  let stopReading: (() => void) | undefined
  const giveCards = async (): Promise<void> => {
    const host = await findHost()
    stopReading?.()
    stopReading = host?.readCardsFrom(cards)
  }
  const stopFollowing = coding.followRunningBackend(() => void giveCards())
  signal.addEventListener("abort", () => {
    stopFollowing()
    stopReading?.()
  })

  return {
    clientId,
    machine,
    canStartLocal: async () => coding.localCodeProvider.canOfferLocalHost(),
    findHost,
    async startHost() {
      await coding.localCodeProvider.getOrStart()
      await giveCards()
      return findHost()
    },
    follow({ onSession, onHost }, ended) {
      ended.addEventListener("abort", coding.followRunningBackend(onHost))
      const listen = async (): Promise<void> => {
        for await (const { type, data } of coding.notifications.subscribe(ended)) {
          if (type === "session_updated" || type === "session_deleted") onSession(data.id)
        }
      }
      void listen()
    }
  }
}
