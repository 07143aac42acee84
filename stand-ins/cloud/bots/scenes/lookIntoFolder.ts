/*
 * Plays work on a folder of the user's computer, from the approval to the report on what was
 * found. `begin` opens a thread and asks, `order` sends the start to the computer once it is
 * allowed, `began` reads what became of that order, and `tell` waits until the session there is
 * over. What the steps wait for changes on the way: first the inbox item, then the key of the
 * order, then the id of the local session. The thread's id stays in the memory throughout, so that
 * each outcome ends up on the same thread.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import type { BotWriter } from "../BotWriter.ts"
import { asked, says, started, withDenialReason } from "./asked.ts"
import type { Scene } from "./Scene.ts"

/** It asks to work in a folder of the user's computer, and tells what came of the session there. */
export const lookIntoFolder: Scene = {
  name: "lookIntoFolder",
  words: /\blook into (?<folder>[~/]\S*)/i,
  steps: {
    begin(bot, { memory }) {
      // Takes the last client in the list. With none there is nobody to ask, so the scene ends
      // before a thread is made.
      const client = bot.state.clients.at(-1)
      const folder = memory["folder"]!
      if (!client) {
        const text = `None of your computers is on, so ${folder} has to wait.`
        bot.ask({ kind: "notice", text })
        bot.wake({ does: says(text) })
        return null
      }
      const prompt = `Look into ${folder} and write down in three sentences what is there.`
      const title = `Look into ${folder.split("/").at(-1)}`
      // The thread comes before the card because the card points to it. Until the card is settled
      // it stays at "starting".
      const threadId = bot.startThread({
        title,
        folder,
        kind: "code_local",
        status: "starting",
        clientId: client.clientId
      })
      const inboxItemId = bot.ask({
        kind: "approval",
        source: "code_local",
        choices: [],
        reason: `to look into ${folder}`,
        machine: client.machine,
        clientId: client.clientId,
        folder,
        prompt,
        aboutThreadId: threadId
      })
      bot.wake({
        does: asked(inboxItemId, `Look into ${folder}?`, "I need your computer for that.")
      })
      return {
        step: "order",
        waitsFor: inboxItemId,
        memory: { threadId, inboxItemId, prompt, title }
      }
    },
    order(bot, { memory, settled }) {
      const threadId = memory["threadId"]!
      // A card that closed without a decision is treated like a refusal, so the thread doesn't
      // hang at "starting".
      if (settled?.kind !== "approval" || settled.decision !== "allow") {
        bot.changeThread(threadId, { status: "failed", startRefusedBy: "declined" })
        bot.wake({ does: says(withDenialReason("Then I leave the folder alone.", settled)) })
        return null
      }
      bot.wake({
        does: (turn) =>
          turn.call(botTools.startThread, started(bot, threadId)).say("It begins on your computer.")
      })
      // Computer, folder and prompt come from the settled card, not from the memory, so what runs
      // is what was allowed. Only the title isn't on the card.
      const key = bot.order(
        settled.clientId!,
        {
          kind: "start",
          threadId,
          inboxItemId: settled.inboxItemId,
          title: memory["title"]!,
          folder: settled.folder!,
          prompt: settled.prompt!
        },
        settled.inboxItemId
      )
      return { step: "began", waitsFor: key }
    },
    // Two kinds of report can arrive: one with a `result` answers the order, one with a `status`
    // tells of a session. This step needs the first. An order that is done but names no session
    // counts as failed too, since `tell` would have nothing to wait for.
    began(bot, { memory, report }) {
      const result = report && "result" in report ? report.result : null
      const threadId = memory["threadId"]!
      if (result?.kind !== "done" || result.localSessionId === null) {
        bot.changeThread(threadId, {
          status: "failed",
          ...(result?.kind === "declined" && { startRefusedBy: "declined" as const }),
          statusDetail: result?.kind === "failed" ? result.reason : null
        })
        return null
      }
      const { localSessionId } = result
      bot.changeThread(threadId, { status: "working", localSessionId })
      return { step: "tell", waitsFor: localSessionId }
    },
    // Comes back to itself while the session works or waits, each time waiting for the same
    // session. Any other status but "failed" ends as "done", also a missing one.
    tell(bot, { memory, report }) {
      const threadId = memory["threadId"]!
      const session = report && "status" in report ? report : null
      if (session?.status === "working" || session?.status === "waiting") {
        return { step: "tell", waitsFor: session.localSessionId }
      }
      const words = session?.lastWords ?? null
      const end = session?.status === "failed" ? "failed" : "done"
      rest(bot, threadId, end, words)
      const text = words === null ? `${memory["title"]}: it ended without a word.` : words
      bot.ask({ kind: "notice", text, aboutThreadId: threadId })
      bot.report(threadId, end, text, says(text))
      return null
    }
  }
}

/**
 * The headline is the first line of the last words: "Two boats.\nOne net." gives "Two boats." The
 * thread becomes idle even after a failure, which is then told by `lastReport.end`.
 */
function rest(
  bot: BotWriter,
  threadId: string,
  end: "done" | "failed",
  words: string | null
): void {
  const headline = words?.split("\n")[0] ?? "It is done"
  bot.changeThread(threadId, { status: "idle", statusDetail: null, lastReport: { headline, end } })
}
