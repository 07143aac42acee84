/*
 * Remembers in memory the last ready state of each bot by account, so that a page can show it
 * before the service answers.
 */
import type { BotStanding } from "#shared/records/bots/BotState.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import type { Account } from "../../../service/kept/index.ts"
import { threadHistoryPlace } from "../history/threadHistoryCache.ts"
import { refusalOf } from "./botErrors.ts"
import type { FollowedBot } from "./BotFollower.ts"

/** Bots as their pages have left them since the app has started. Whoever comes back waits for nobody. */
const left = new Map<string, BotStanding>()
keepForAccount({ reset: () => left.clear() })

/**
 * As JSON, two different pairs of account and bot can't run together into the same key.
 */
const keyOf = (account: Account, botId: string): string =>
  JSON.stringify([threadHistoryPlace(account, botId, "").account, botId])

export const readLeftBot = (account: Account, botId: string): BotStanding | null =>
  left.get(keyOf(account, botId)) ?? null

export function noteLeftBot(
  account: Account,
  botId: string,
  { standing, errorCode }: Pick<FollowedBot, "standing" | "errorCode">
): void {
  // A ready bot is kept through passing trouble such as SERVICE_UNAVAILABLE, but FORBIDDEN drops
  // it, and so does any standing other than ready.
  const isThere = standing?.kind === "ready" && refusalOf(errorCode) === null
  if (isThere) left.set(keyOf(account, botId), standing)
  else left.delete(keyOf(account, botId))
}
