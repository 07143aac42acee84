import { botTools } from "#shared/records/bots/botTools.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { TurnWriter } from "../../coding/turns/TurnWriter.ts"
import type { BotWriter } from "../BotWriter.ts"

/** As a thread has it when the bot puts something before its user, and waits. */
export const asked =
  (inboxItemId: string, question: string, words = "") =>
  (turn: TurnWriter): unknown => {
    turn.call(botTools.askUser, { input: { question }, gives: JSON.stringify({ inboxItemId }) })
    return words === "" ? turn : turn.say(words)
  }

/** As a thread has it when the bot hands work to another one. */
export function started(bot: BotWriter, threadId: string) {
  const { id, title, handle } = bot.thread(threadId)!
  return { input: { title, handle }, gives: JSON.stringify({ thread: { id, title, handle } }) }
}

/** What its user has said to a "no", so that they see it was read. */
export const withDenialReason = (words: string, settled: InboxItem | undefined): string =>
  settled?.kind === "approval" && settled.denialReason
    ? `${words} You said: “${settled.denialReason}”`
    : words

export const says =
  (words: string) =>
  (turn: TurnWriter): unknown =>
    turn.say(words)
