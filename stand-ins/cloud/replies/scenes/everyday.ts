/*
 * Answers two small kitchen questions in the manner that the person has chosen. The question picks
 * an entry, the preset picks one of its texts, and the chat settings decide which additions
 * follow. The person's own instructions come last, as a quotation. The scene's pattern and the
 * sample prompts are both derived from the same list, so a new entry there is enough to have it
 * offered and recognised.
 */
import type { InstructionPreset } from "#shared/records/personalization/instructions.ts"
import type { ChatSettings } from "#shared/service/personalization.ts"
import type { Wishes } from "../../chats/wishes.ts"
import type { Scene } from "./Scene.ts"

interface EverydayQuestion {
  readonly prompt: string
  readonly asksFor: RegExp
  /**
   * The type demands a text for each preset, so a new preset doesn't compile until both questions
   * have one. The same holds for the settings in `additions`, but `personalAnswer` names those one
   * by one and must be extended by hand.
   */
  readonly answers: Readonly<Record<InstructionPreset, string>>
  /** What the answer adds when it may know more of who asks. */
  readonly additions: Readonly<Record<keyof Omit<ChatSettings, "flashAnswers">, string>>
}

const questions: readonly EverydayQuestion[] = [
  {
    prompt: "How long does an open soft cheese keep?",
    asksFor: /soft cheese keep/i,
    answers: {
      default:
        "About a week in the refrigerator, at 4 °C. Wrap it in paper, not in foil, so that it can breathe.",
      concise: "A week, at 4 °C.",
      friendly:
        "Good news: you have about a week to enjoy it! Keep it in the refrigerator, wrapped in paper so that it can breathe, and let it warm up a little before you eat it.",
      thorough: `**About a week**, if three things are right:

1. **Temperature.** 4 °C or less. At 8 °C it keeps two days.
2. **Wrapping.** Paper lets moisture out. Under foil the rind gets wet and bitter.
3. **Knife.** A clean one for each cheese, or the mould of one moves to the next.`
    },
    additions: {
      memories: "You work in a dairy, so take the coldest shelf there.",
      knowledge: "Your storage handbook gives it two hours above 8 °C.",
      localisation: "In Norway, the date on the packet counts only while it is closed."
    }
  },
  {
    prompt: "What can I cook from yesterday’s potatoes?",
    asksFor: /yesterday.s potatoes/i,
    answers: {
      default:
        "Fry them in slices with an onion, and pour two beaten eggs over them. It takes a quarter of an hour.",
      concise: "Fry them with onion and eggs.",
      friendly:
        "Yesterday’s potatoes are the best ones! Fry them in slices until they are golden, add an onion and two eggs, and call whoever is at home.",
      thorough: `**Fried potatoes with eggs**, for two:

1. Cut 500 g of potatoes into slices of half a centimetre.
2. Fry them in butter for ten minutes. Turn them only once.
3. Add a sliced onion for the last five.
4. Pour two beaten eggs over it and take the pan off the heat.`
    },
    additions: {
      memories: "Butter from your own dairy is the best fat for it.",
      knowledge: "The studio’s kitchen list says that there are eggs left.",
      localisation: "In Norway, a little dill belongs on top."
    }
  }
]

export const samplePrompts = questions.map(({ prompt }) => prompt)

/** As the person who asks wants it. */
export function personalAnswer(
  text: string,
  { instructions, chatSettings }: Wishes,
  remembered: readonly string[] = []
): string {
  // The scene's own pattern ensures a match. Other callers may pass any text, and then get the
  // first question's answer.
  const { answers, additions } =
    questions.find(({ asksFor }) => asksFor.test(text)) ?? questions[0]!
  const { memories, knowledge, localisation } = chatSettings
  // The memory addition needs the setting and also a memory that mentions a dairy. With no
  // memories `some` is false, so it drops out.
  const known = [
    memories && remembered.some((memory) => /dairy/i.test(memory)) && additions.memories,
    knowledge && additions.knowledge,
    localisation && additions.localisation
  ].filter((addition) => addition !== false)
  const custom =
    instructions.custom && `You also want me to keep to this:\n\n${quote(instructions.custom)}`
  // Empty parts vanish before the join, so no stray blank lines appear. With "concise" and only
  // knowledge switched on, the cheese answer is "A week, at 4 °C.", a blank line, and the sentence
  // about the handbook.
  return [answers[instructions.preset], known.join(" "), custom].filter(Boolean).join("\n\n")
}

/** Small questions whose answers show how somebody wants to be answered. */
export const everyday: Scene = {
  name: "everyday",
  asksFor: new RegExp(questions.map(({ asksFor }) => asksFor.source).join("|"), "i"),
  title: "In the kitchen",
  answer: (answer, { text, wishes, memories }) =>
    void answer.say(personalAnswer(text, wishes, memories))
}

const quote = (text: string): string =>
  text
    .split("\n")
    .map((line) => `> ${line}`)
    .join("\n")
