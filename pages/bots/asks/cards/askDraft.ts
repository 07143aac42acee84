import { z } from "zod"
import { HIRE_LEVELS } from "#shared/records/bots/InboxItem.ts"
import { useAnswerDraft, type AnswerDraft } from "../../../talk/asking/index.ts"

/** What somebody has begun to answer, of whatever kind the card is. */
const askDraftSchema = z.object({
  /** By question. */
  answers: z.array(z.object({ choice: z.string().nullable(), text: z.string() })),
  /** Why not, or what should be different. */
  words: z.string(),
  isOnChanges: z.boolean(),
  /** What a bot may do, by server. */
  levels: z.record(z.string(), z.enum(HIRE_LEVELS)),
  suggestions: z.record(z.string(), z.array(z.string()))
})
export type AskDraft = Readonly<z.infer<typeof askDraftSchema>>

export const EMPTY_ASK_DRAFT: AskDraft = {
  answers: [],
  words: "",
  isOnChanges: false,
  levels: {},
  suggestions: {}
}

/** Outlasts the card and the app, until the ask has ended. */
export const useAskDraft = (botId: string, inboxItemId: string): AnswerDraft<AskDraft> =>
  useAnswerDraft(JSON.stringify(["bot", botId, inboxItemId]), askDraftSchema, false)

/** All that was typed, for whom it is worth something once the ask has ended without it. */
export const wordsOfDraft = ({ answers, words }: Pick<AskDraft, "answers" | "words">): string =>
  [...answers.map(({ text }) => text), words]
    .map((text) => text.trim())
    .filter(Boolean)
    .join("\n\n")
