/*
 * Starts bots and takes in what users write to their threads. A message is first looked up by its
 * idempotency key, then its text and files are checked, and then the state of the thread decides
 * on the receipt. The receipt is stored before the bot is woken, so a repeated request finds it.
 * Markers in the text can call forth a refusal, a slow delivery or a whole scene.
 */
import { TRPCError } from "@trpc/server"
import { z } from "zod"
import type { BotEvent } from "#shared/records/bots/BotEvent.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { documentNotes, userFiles } from "#shared/records/bots/threadEvents.ts"
import type { SendReceipt, UserFile, UserMessage } from "#shared/records/bots/userMessages.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import { readPath, type StoredFiles } from "../../files/StoredFiles.ts"
import type { Bots } from "../Bots.ts"
import { standingOf } from "../BotStore.ts"
import { notThere } from "../refuse.ts"
import { says } from "../scenes/asked.ts"
import { findScene } from "../scenes/scenes.ts"
import type { StoredBot } from "../StoredBot.ts"

export function threads(bots: Bots, files: StoredFiles): GroupHandlers<BotContract["threads"]> {
  const { store } = bots
  const find = (botId: string): StoredBot => {
    const bot = store.find(botId)
    if (!bot) throw notThere("There is no such bot.")
    return bot
  }
  // A file's uri is readPath followed by its key in the storage. Null from there means that the
  // upload hasn't come in.
  const hasArrived = ({ uri }: UserFile): boolean => files.get(uri.slice(readPath.length)) !== null
  return {
    state: ({ botId }) => standingOf(find(botId)),
    start({ botId, again = false }) {
      const bot = find(botId)
      // A bot that is running already stays as it is, and its standing is returned. One that has
      // ended starts only if again is set, and then without its old threads, schedules and
      // triggers, but with the same orchestrator.
      const begins = bot.standing === "not_started" || bot.standing === "stopped"
      if (begins) store.write({ ...bot, standing: "running" })
      else if (bot.standing === "ended" && again) {
        const state = {
          ...bot.state,
          hireStatus: "active",
          threads: [],
          schedules: [],
          triggers: []
        }
        // The cast is needed because hireStatus widens to a plain string in the object above.
        store.write({ ...bot, standing: "running", endedFor: null, state } as StoredBot)
      }
      return standingOf(find(botId))
    },
    send({ botId, threadId, text, content = [], notes = [], idempotencyKey }) {
      const known = find(botId).received[idempotencyKey]
      // A final receipt is given back without sending anything twice. With "delivering" the
      // message goes on, since the repeated request is what completes it.
      if (known && known.kind !== "delivering") return known
      if (/\brefuse this text\b/i.test(text)) throw refusedText()
      const refused = refusedFile(content, hasArrived)
      if (refused) return refused
      const thread = threadOf(find(botId), threadId)
      // Slow only at the first try, when no receipt is known: "delivering" is stored and the bot
      // isn't woken yet. The second try under the same key gets the real receipt.
      const isSlow = /\bslow delivery\b/i.test(text) && !known
      const receipt: SendReceipt = isSlow ? { kind: "delivering" } : receiptOf(thread)
      bots.change(botId, (bot) => {
        // A thread with a local session gets the text as an order to its client, with the
        // orchestrator as sender.
        if (thread.localSessionId != null && thread.clientId != null) {
          const { localSessionId } = thread
          const senderSessionId = bot.state.orchestrator.id
          const order = { kind: "send", threadId, localSessionId, text, senderSessionId } as const
          bot.order(thread.clientId, order)
        }
        // Laid over the receipts as they are within this change, so that those of other messages
        // are kept.
        const received = { ...bot.bot.received, [idempotencyKey]: receipt }
        bot.bot = { ...bot.bot, received }
      })
      // An archived thread isn't woken at all, a slow message not before it is sent again.
      if (isSlow || receipt.kind === "not_delivered") return receipt
      const woken = {
        threadId,
        key: `user-${idempotencyKey}`,
        text,
        events: eventsOf({ text, content, notes })
      }
      // A scene that the text calls for goes before the plain answer and brings its own steps.
      const scene = findScene(text)
      if (scene) bots.begin(botId, scene.name, scene.memory, woken)
      else {
        // Only a session that gets the message now answers at once. For a queued or held message
        // the bot is woken without an answer.
        const isHeard = receipt.kind === "sent_to_session"
        bots.change(botId, (bot) =>
          bot.wake({ ...woken, ...(isHeard && { does: answerTo(text) }) })
        )
      }
      return receipt
    },
    markSeen({ botId, threadId, at }) {
      const { seenAt, updatedAt } = threadOf(find(botId), threadId)
      // Only a later time counts, so a late request can't set the mark back. The thread's
      // updatedAt is passed along as it was, because looking at a thread is no news in it.
      if (at <= (seenAt ?? 0)) return
      bots.change(botId, (bot) => bot.changeThread(threadId, { seenAt: at, updatedAt }))
    }
  }
}

function threadOf({ state }: StoredBot, threadId: string): BotThread {
  const thread = [state.orchestrator, ...state.threads].find(({ id }) => id === threadId)
  if (!thread) throw notThere("There is no such thread.")
  return thread
}

/** By how the thread stands. */
function receiptOf({ status, localSessionId }: BotThread): SendReceipt {
  // The order decides: an archived thread takes nothing even if it has a local session, and a
  // local session goes before "starting" and "unreachable".
  if (status === "archived") return { kind: "not_delivered" }
  if (localSessionId != null) return { kind: "queued_for_desktop" }
  if (status === "starting") return { kind: "queued_until_started" }
  if (status === "unreachable") return { kind: "held_until_reconnect" }
  return { kind: "sent_to_session" }
}

/**
 * Names one file at most. Blocked names are looked for in the whole list first: with a missing
 * "a.txt" before "unsafe.txt", the receipt names "unsafe.txt".
 */
function refusedFile(
  content: readonly UserFile[],
  hasArrived: (file: UserFile) => boolean
): SendReceipt | null {
  const unsafe = content.find(({ name }) => name.includes("unsafe"))
  if (unsafe) return { kind: "files_refused", code: "upload_blocked", fileName: unsafe.name }
  const gone = content.find((file) => !hasArrived(file))
  return gone ? { kind: "files_refused", code: "upload_expired", fileName: gone.name } : null
}

/**
 * Notes come before files, and an empty list gives no event, so a message of text alone has none.
 */
const eventsOf = ({ text, content = [], notes = [] }: UserMessage): readonly BotEvent[] => [
  ...(notes.length === 0 ? [] : [documentNotes(notes, text !== "", content.length > 0)]),
  ...(content.length === 0 ? [] : [userFiles(content)])
]

const answerTo = (text: string) =>
  says(
    text.includes("?")
      ? "I look it up. You hear from me here as soon as I know."
      : "Done. I keep an eye on it."
  )

/**
 * The cause has the shape of a failed input check on the field "text", so a caller can treat it
 * like one.
 */
function refusedText(): TRPCError {
  const message = "This text can't be sent."
  const cause = new z.ZodRealError([{ code: "custom", path: ["text"], message, input: undefined }])
  return new TRPCError({ code: "BAD_REQUEST", message, cause })
}
