/*
 * Turns the callbacks that agents' sessions report into asks that the inbox can show, and reads
 * questions, permissions and answers out of them. Input and answers arrive untyped, so the readers
 * check them by schema or normalize them, and what can't be read comes back as undefined or as an
 * empty list. Waiting and settled asks go through separate converters but get their keys in the
 * same way.
 */
import {
  normalizeAskUserQuestions,
  type AskUserQuestion
} from "#shared/records/task-callbacks/index.ts"
import {
  CallbackAnswerSchema,
  PermissionRequestSchema,
  type PendingAsk,
  type PermissionRequest,
  type SettledAsk
} from "#shared/service/code/callbacks.ts"

/** What an agent on this machine asks, in whatever session. */
export type LocalAsk = AskOf<PendingAsk> &
  (
    | { readonly kind: "approval"; readonly pending: PermissionRequest }
    | { readonly kind: "user_input"; readonly pending: PendingQuestions }
  )

/**
 * Carries no parsed request, unlike a waiting ask; whoever needs the questions reads them again
 * from the callback.
 */
export interface SettledLocalAsk extends AskOf<SettledAsk> {
  readonly kind: LocalAsk["kind"]
}

interface AskOf<Ask extends PendingAsk> {
  readonly key: string
  readonly ask: Ask
  readonly callback: Ask["callback"]
}

interface PendingQuestions {
  readonly questions: readonly AskUserQuestion[]
}

/** Null for what nobody can answer here, or no more. */
export function toLocalAsk(ask: PendingAsk): LocalAsk | null {
  const { callback } = ask
  if (callback.result.status !== "pending") return null
  const own = { key: keyOf(ask), ask, callback }
  const permission = readPermission(callback)
  if (permission) return { ...own, kind: "approval", pending: permission }
  const questions = readQuestions(callback)
  return questions.length > 0 ? { ...own, kind: "user_input", pending: { questions } } : null
}

/**
 * A permission counts here even if its input can't be read, whereas a waiting one is dropped then,
 * as nobody could answer it.
 */
export function toSettledLocalAsk(ask: SettledAsk): SettledLocalAsk | null {
  const { callback } = ask
  const own = { key: keyOf(ask), ask, callback }
  if (callback.callbackName === "ask_user_permission") return { ...own, kind: "approval" }
  return readQuestions(callback).length > 0 ? { ...own, kind: "user_input" } : null
}

/**
 * The same before and after the answer, so what is remembered by key still fits once the ask is
 * settled. Session "s" and callback "c" give "s c".
 */
export const localAskKey = (sessionId: string, callbackId: string): string =>
  `${sessionId} ${callbackId}`

const keyOf = ({ sessionId, callback }: PendingAsk): string =>
  localAskKey(sessionId, callback.callbackId)

type Callback = PendingAsk["callback"]

export const readPermission = ({ callbackName, input }: Callback): PermissionRequest | undefined =>
  callbackName === "ask_user_permission" ? PermissionRequestSchema.safeParse(input).data : undefined

export const readQuestions = ({ callbackName, input }: Callback): readonly AskUserQuestion[] =>
  callbackName === "ask_user_question" ? normalizeAskUserQuestions(input["questions"]) : []

export interface QaItem {
  readonly question: string
  readonly answer: string
}

type Answered = Pick<SettledLocalAsk, "kind" | "callback">

/** The questions that were answered, with their answers. */
export function settledQaItemsOf({ kind, callback }: Answered): readonly QaItem[] {
  const value = readAnswer(callback)
  if (kind !== "user_input" || !value || !("answers" in value)) return []
  // Answers belong to questions by place, not by text. With the answers " " and "Because", the
  // first is blank after trimming and is left out, so only the second pair remains.
  return readQuestions(callback).flatMap(({ question }, place) => {
    const answer = value.answers[place]?.answer.trim()
    return answer ? [{ question, answer }] : []
  })
}

export const readAnswer = ({ result }: Callback) =>
  result.status === "submitted" ? CallbackAnswerSchema.safeParse(result.value).data : undefined
