import type { AskedCall } from "../../answers/AnswerWriter.ts"
import type { Scene } from "./Scene.ts"

/** Three letters and a date, none of them without leave. */
export const reminders: Scene = {
  name: "reminders",
  asksFor: /reminders?/i,
  title: "Reminders to three customers",
  suggestion: {
    title: "Send the three reminders",
    content: "Send the three reminders for the open invoices, and note when to ask again."
  },
  answer(answer, { wishes: { allowedTools = [] } }) {
    answer.say(
      "Three invoices are open for more than 30 days: Strandkiosk, Café Molo and the harbour market. I have written a short letter to each of them."
    )
    const calls = [...letters.map(toLetter), followUp]
    const isAllowed = ({ name }: AskedCall): boolean => allowedTools.includes(name)
    for (const { name, working, input, integration } of calls.filter(isAllowed)) {
      const done = doneText(input)
      answer.use({ name, working, done, integration, takesMs: 900, arguments: () => input })
    }
    answer.ask(calls.filter((call) => !isAllowed(call)))
  },
  goOn(answer, given) {
    const refused: string[] = []
    for (const { callback, value } of given) {
      if (callback.callbackName !== "ask_user_confirmation") continue
      const { taskCallId, taskInput } = callback.input
      const input = taskInput as AskedCall["input"]
      const { confirmation, reason } = value as { confirmation: string; reason?: string }
      if (confirmation === "allow") {
        answer.carryOut(taskCallId, doneText(input), 900)
      } else {
        answer.leaveOut(taskCallId, `Left out: ${nameOf(input)}`)
        refused.push(`- **${nameOf(input)}**${reason ? `: you said “${reason}”` : ""}`)
      }
    }
    answer.say(summary(given.length, refused))
  }
}

const letters = [
  { to: "ines@strandkiosk.example", name: "Strandkiosk", invoice: 2041, sum: "€184.50" },
  { to: "buchhaltung@cafe-molo.example", name: "Café Molo", invoice: 2057, sum: "€612.00" },
  { to: "office@harbourmarket.example", name: "Harbour market", invoice: 2063, sum: "€1,290.00" }
] as const

const toLetter = ({ to, name, invoice, sum }: (typeof letters)[number]): AskedCall => ({
  name: "mail_send_message",
  working: `Send a reminder to ${name}`,
  integration: { id: "mail", name: "mail", displayName: "Mail" },
  input: {
    to,
    subject: `Invoice ${invoice} is still open`,
    body: `Good morning,\n\nour invoice ${invoice} of ${sum} was due last month. Could you look into it?\n\nKind regards\nNora Lindqvist`
  },
  reason: "The letter leaves your organization and can't be taken back."
})

const followUp: AskedCall = {
  name: "calendar_create_event",
  working: "Note when to ask again",
  integration: { id: "calendar", name: "calendar", displayName: "Calendar" },
  input: { title: "Ask about the open invoices", date: "2026-04-14", time: "09:00" },
  reason: "Everybody who sees your calendar sees the entry."
}

const nameOf = ({ to, title }: AskedCall["input"]): string =>
  letters.find((letter) => letter.to === to)?.name ?? String(title)

const doneText = (input: AskedCall["input"]): string =>
  "to" in input ? `Sent a reminder to ${nameOf(input)}` : "Noted when to ask again"

function summary(count: number, refused: readonly string[]): string {
  if (refused.length === 0) return "All of it is done. I will tell you when somebody answers."
  const done = count - refused.length
  return `${done === 0 ? "I did nothing of it" : `${done} of ${count} are done`}, because you did not want this:

${refused.join("\n")}

Tell me what should change, and I'll write it again.`
}
