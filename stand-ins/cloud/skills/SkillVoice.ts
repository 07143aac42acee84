/*
 * Finds the skills that a question names and lets them shape the answer at both ends. The
 * constructor settles the selection once, so `open` and `close` work on the same skills in the
 * same order, even if somebody switches one off in between. `open` shows each skill being read
 * before its instructions take effect.
 */
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"
import type { AnswerWriter } from "../answers/AnswerWriter.ts"
import { closeAsTold, openAsTold } from "../answers/instructions.ts"
import type { KnownSkill, SkillStore } from "./SkillStore.ts"

/** Lets an answer follow the skills that its question names, as far as they are on. */
export class SkillVoice {
  readonly #skills: readonly KnownSkill[]

  constructor(store: SkillStore, question: ChatMessage) {
    // Scenes know by heart what comes with the service.
    const named = store.all().filter((skill) => skill.ownerId !== null && isNamed(skill, question))
    this.#skills = named.filter((skill) => store.describe([skill])[0]!.isEnabled)
  }

  open(answer: AnswerWriter): void {
    for (const { title, body, assets } of this.#skills) {
      answer.use({
        name: "read_skill",
        working: `Reading the skill ${title}`,
        done: `Read the skill ${title}`,
        takesMs: 400,
        arguments: () => ({ skill: title }),
        result: ["SKILL.md", ...Object.keys(assets)].join(", ")
      })
      openAsTold(answer, body)
    }
  }

  close(answer: AnswerWriter): void {
    for (const { title, body } of this.#skills) {
      closeAsTold(answer, body.trim(), `Your skill **${title}** asks for this:`)
    }
  }
}

/** By its chip, by "/tides", or by "the tides skill". */
function isNamed({ skillId, title }: KnownSkill, question: ChatMessage): boolean {
  const { contentChunks, content } = question
  if (contentChunks?.some((chunk) => chunk.type === "inline_tag" && chunk["skillId"] === skillId)) {
    return true
  }
  const name = normalizeSkillName(title)
  // An empty name would otherwise match a lone "/" in the question.
  if (!name || !content) return false
  // The outer hyphens let a name match at either end of the text but not inside a longer word:
  // `-tides-skill-` is in `-tides-skill-please-`, not in `-riptides-skill-`.
  const words = `-${normalizeSkillName(content)}-`
  return (
    content.toLowerCase().split(/\s+/).includes(`/${name}`) ||
    words.includes(`-skill-${name}-`) ||
    words.includes(`-${name}-skill-`)
  )
}
