import type { ChunkOf } from "#shared/records/chat/index.ts"
import type { AnswerWriter } from "../../answers/AnswerWriter.ts"
import { skillIds } from "../../skills/firstSkills.ts"
import type { GivenAnswer } from "../takeCallbackAnswers.ts"
import type { Scene } from "./Scene.ts"
import { readFile } from "./tools.ts"

/** Wants skills that are off, proposes what to keep, and meets the limit of a connector on its way. */
export const skills: Scene = {
  name: "skills",
  asksFor: /clean up my skills/i,
  title: "Clean-up of the skills",
  answer(answer) {
    answer
      .use(readFile("skills", "3 skills", 42, 900))
      .say("Two of your skills would help me with that, but they are switched off.")
      .show({
        type: "task_callback",
        callbackId: "skills",
        callbackName: "ask_enable_skill",
        input: {
          skillIds: [skillIds.findDuplicates, skillIds.houseStyle],
          reason: "With them I compare what the skills say, and write new ones as you would."
        },
        result: { status: "pending" }
      })
  },
  goOn(answer, [given]) {
    if (given?.callback.callbackName === "ask_enable_skill") propose(answer, given)
    else finish(answer, given)
  }
}

function propose(answer: AnswerWriter, { value }: GivenAnswer): void {
  const { enabledSkillIds } = value as { readonly enabledSkillIds: readonly string[] }
  const isInStyle = enabledSkillIds.includes(skillIds.houseStyle)
  answer
    .say(
      `${enabledSkillIds.length === 0 ? "Then I do it without them" : "Thank you"}. Nothing is there twice. “Minutes” leaves out who was there, and nobody has written down yet how you answer complaints${isInStyle ? ", so I did, in your style" : ""}.`
    )
    .show(betterMinutes)
    .show(complaints)
    .show(plugin)
    .say("Let me see how you have answered complaints until now.")
    .use({
      name: "mail_search",
      working: "Searching the mail for complaints",
      done: "Searched the mail for complaints",
      integration: { id: "mail", name: "harbour_mail", displayName: "Harbour Mail" },
      takesMs: 1200,
      hasFailed: true,
      arguments: () => ({ query: "complaint" }),
      result: "429 Too many requests"
    })
    .show({
      type: "task_callback",
      callbackId: "limit",
      callbackName: "ask_retry_or_continue_rate_limit",
      input: { connectorName: "Harbour Mail" },
      result: { status: "pending" }
    })
}

function finish(answer: AnswerWriter, given: GivenAnswer | undefined): void {
  const { action } = (given?.value ?? {}) as { readonly action?: string }
  answer
    .say(
      action === "retry"
        ? "It worked this time: your eleven answers all begin with a thank you. The new skill does, too."
        : "I left the mail out. The new skill rests on your house style alone."
    )
    .say("\n\nI'll look through them again:")
    .planTask({
      title: "Look for skills that nobody uses",
      prompt: "Look through my skills. Which ones has nobody used for a month?",
      schedule: {
        type: "recurring",
        cron: "0 9 1 * *",
        timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone
      }
    })
}

const betterMinutes: ChunkOf<"skill_change_proposal"> = {
  type: "skill_change_proposal",
  chunkId: "minutes",
  proposalId: "with-names",
  skillId: skillIds.minutes,
  title: "Minutes",
  description: "Also says who was there",
  markdown: `1. Who was there, and who was not.
2. What was decided.
3. Who does what by when.

Leave out what was only talked about.
`
}

const complaints: ChunkOf<"skill_change_proposal"> = {
  type: "skill_change_proposal",
  chunkId: "complaints",
  proposalId: "new",
  title: "Answer a complaint",
  description: "Says thank you, says what happened, and offers something",
  markdown: `## In this order

1. **Thank them.** Whoever complains wants to come back.
2. Say what went wrong, in one sentence, without excuses.
3. Offer a new cheese or the money. They choose.

Never ask for a picture of the mould.
`
}

const plugin: ChunkOf<"plugin_change_proposal"> = {
  type: "plugin_change_proposal",
  chunkId: "plugin",
  proposalId: "letters",
  pluginName: "customer-letters",
  description: "All that you write to customers, for everybody in the shop",
  components: [
    { name: "answer-a-complaint", description: "The new skill" },
    { name: "reminder", description: "How you remind people of open invoices" }
  ]
}
