/*
 * Plays the hiring of a new bot as a chain of steps shared by two bots. The bot that is asked
 * drafts the newcomer in `begin` and then has nothing left to do, while the draft starts at
 * `question` with the job in its own memory and goes on to `setup`, `decide` and `begun`. A step
 * hands on by returning the next step's name, with a delay or with the inbox item it waits for,
 * and null ends the scene. `setup` and `decide` both lead to `showJob`, which leads back to
 * `decide`, so the job can be changed again and again.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import { HIRE_CHOICES } from "#shared/records/bots/InboxItem.ts"
import type { BotWriter } from "../BotWriter.ts"
import { asked, says } from "./asked.ts"
import type { Next, Scene } from "./Scene.ts"

const apps = [
  {
    server: "gmail",
    name: "Gmail",
    onItsOwn: ["search_messages", "read_message"],
    asksFirst: ["send_message"],
    why: "to answer suppliers"
  },
  { server: "notion", name: "Notion", onItsOwn: ["search", "fetch"], asksFirst: ["create_page"] }
]

/** The chief drafts another bot. It asks two things, shows its job, and works once it is taken on. */
export const findSomebody: Scene = {
  name: "findSomebody",
  words: /\bfind me somebody who (?<job>[^.!?\n]+)/i,
  steps: {
    begin(bot, { memory, draftBot }) {
      const job = memory["job"]!
      // "Find me somebody who watches the tides." gives the job "watches the tides", as the
      // pattern stops before the full stop, and the role "Watches the tides". `job[0]!` holds
      // because the pattern wants at least one character there.
      const botId = draftBot({
        name: "Runa",
        role: job[0]!.toUpperCase() + job.slice(1),
        assignment: job,
        scene: "findSomebody",
        next: { step: "question", afterMs: 3000, memory: { job } }
      })
      bot.ask({ kind: "notice", text: `I'm drafting somebody who ${job}.` }, { isQuiet: true })
      bot.wake({
        does: (turn) =>
          turn
            .call(botTools.hireKivet, {
              input: { name: "Runa", role: job },
              gives: JSON.stringify({ botId, name: "Runa" })
            })
            .say(`I'm drafting somebody who ${job}. Two questions come first.`)
      })
      return { step: "rest", memory: { botId } }
    },
    rest: () => null,
    question(bot) {
      const inboxItemId = bot.ask({
        kind: "question",
        questions: [
          {
            question: "How often should I report?",
            choices: [{ label: "Every morning" }, { label: "On Fridays" }],
            allowText: true
          },
          { question: "Who else may ask me?", choices: [{ label: "Only you" }], allowText: true }
        ]
      })
      bot.wake({ does: asked(inboxItemId, "How often should I report?") })
      return { step: "setup", waitsFor: inboxItemId }
    },
    // A choice goes before typed text. A card that closes without an answer leaves the list empty,
    // and the report falls back to "Every morning".
    setup: (bot, { memory, settled }) => {
      const [often] = settled?.kind === "question" ? (settled.answer?.answers ?? []) : []
      return showJob(bot, memory["job"]!, often?.choice ?? often?.text ?? "Every morning")
    },
    // Only an explicit approval hires: a refusal and a card closed without an answer both archive
    // the bot. Asking for changes shows a new card, with the typed text as its "Reports" value or
    // the former one if nothing was typed. `job` is read here though `showJob` hands on only
    // `often`, so the scene counts on earlier memory staying.
    decide(bot, { memory, settled }) {
      const answer = settled?.kind === "hire" ? settled.answer : null
      if (answer?.choice === HIRE_CHOICES.changes) {
        return showJob(bot, memory["job"]!, answer.text ?? memory["often"]!)
      }
      const isHired = answer?.choice === HIRE_CHOICES.approve
      bot.change({ hireStatus: isHired ? "active" : "archived" })
      if (!isHired) {
        bot.bot = { ...bot.bot, standing: "ended", endedFor: "You let it go" }
        return null
      }
      bot.wake({ does: says("Thank you! I read in.") })
      bot.changeThread(bot.state.orchestrator.id, { status: "working", statusDetail: "Reads in" })
      return { step: "begun", afterMs: 5000 }
    },
    begun(bot) {
      bot.changeThread(bot.state.orchestrator.id, { status: "idle", statusDetail: null })
      const text = "I have read in, and begin tomorrow morning."
      bot.ask({ kind: "notice", text })
      bot.wake({ does: says(text) })
      return null
    }
  }
}

/**
 * Keeps `often` in the memory, since `decide` needs it when changes are asked for without a text.
 */
function showJob(bot: BotWriter, job: string, often: string): Next {
  const inboxItemId = bot.ask({
    kind: "hire",
    botName: bot.state.botName,
    role: bot.state.role ?? null,
    summary: `Somebody who ${job}. Reports and asks by itself.`,
    fields: [
      { label: "Job", value: job },
      { label: "Reports", value: often }
    ],
    apps
  })
  bot.wake({ does: asked(inboxItemId, "Take me on?", "This is what I would do.") })
  return { step: "decide", waitsFor: inboxItemId, memory: { often } }
}
