/*
 * Gives a bot event its typed view, or null when no known meaning fits, in which case the caller
 * shows a generic row. Events come in two forms: a structured event, read by its type, and a wake
 * tag, read from its attributes and content. Answers to inbox cards can arrive in either form and
 * both end in the same call to answered, so they look alike afterwards. A view can then be
 * narrowed to the reason why a bot woke.
 */
import type { BotEvent } from "#shared/records/bots/BotEvent.ts"
import type { WorkerOutcome } from "#shared/records/bots/threadEvents.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import { answered, answersTagBody, eachAnswer, type AnswerView } from "./answers.ts"
import { field, list, refOf, text } from "./readers.ts"

/** Why a bot woke: a worker's end, a routine's time, or something that happened elsewhere. */
export type WakeReason =
  | {
      readonly kind: "result"
      readonly handle: string
      readonly title: string
      readonly outcome: WorkerOutcome
    }
  | { readonly kind: "routine" | "trigger"; readonly name: string }

/** An event whose meaning is known. */
export type TypedView =
  | Extract<WakeReason, { kind: "result" }>
  | { readonly kind: "schedule_fired" | "trigger_fired"; readonly name: string }
  | { readonly kind: "connection"; readonly app: string; readonly isConnected: boolean }
  /** What another thread of the bot wants of this one. Markdown. */
  | { readonly kind: "brief"; readonly text: string }
  | AnswerView

const outcomes: readonly WorkerOutcome[] = ["done", "blocked", "failed", "stopped"]

/** Null for what is only told. */
export function typedView({ kind, data }: BotEvent, copy: ThreadCopy): TypedView | null {
  if (kind === "event") return typedEvent(data["event"], copy)
  // An event with several tags has no single view, so it gives null just as one without tags does.
  const tags = list(data["tags"])
  return kind === "wake_tags" && tags.length === 1 ? typedWakeTag(tags[0], copy) : null
}

/**
 * A known type that lacks a field it needs gives null, the same as an unknown type. No half-filled
 * view gets out.
 */
export function typedEvent(event: unknown, copy: ThreadCopy): TypedView | null {
  const name = text(field(event, "name"))
  switch (field(event, "type")) {
    case "schedule_fired":
      return name === null ? null : { kind: "schedule_fired", name }
    case "trigger_fired":
      return name === null ? null : { kind: "trigger_fired", name }
    case "worker_result": {
      const worker = refOf(field(event, "worker"), copy)
      const told = field(event, "outcome")
      // An outcome that is missing or not in the list reads as done: "blocked" stays "blocked",
      // but "paused" would become "done".
      const outcome = outcomes.find((known) => known === told) ?? "done"
      return worker && { kind: "result", handle: worker.handle, title: worker.title, outcome }
    }
    case "connection_changed": {
      // A connection needs its app's name. Its state must be exactly true to count as connected; a
      // missing value or the string "true" reads as disconnected.
      const app = text(field(event, "app"))
      return app === null
        ? null
        : { kind: "connection", app, isConnected: field(event, "isConnected") === true }
    }
    case "brief": {
      const wanted = text(field(event, "text"))
      return wanted === null ? null : { kind: "brief", text: wanted }
    }
    case "inbox_answered": {
      // The choice, text and list of answers lie in a nested record, while the question, item id
      // and document lie on the event itself. If the nested record is missing, its parts read as
      // null or as an empty list.
      const answer = field(event, "answer")
      return answered(
        text(field(event, "inboxItemId")),
        text(field(event, "question")),
        text(field(answer, "choice")),
        text(field(answer, "text")),
        text(field(event, "document")),
        withQuestions(field(event, "question"), field(answer, "answers")),
        field(event, "computer")
      )
    }
    default:
      return null
  }
}

/** Answers of a card with several questions name none: these stand in its own text, a line each. */
function withQuestions(question: unknown, answers: unknown) {
  // Questions are paired with answers by position. With "Size?\nColour?" the second answer gets
  // "Colour?" unless it names its own question, and an answer beyond the last line gets undefined.
  // Nothing may be filtered or sorted before this pairing.
  const questions = (text(question) ?? "").split("\n")
  return eachAnswer(
    list(answers).map((answer, at) => ({
      question: field(answer, "question") ?? questions[at],
      choice: field(answer, "choice"),
      text: field(answer, "text")
    }))
  )
}

/** A tag as it stood in what the bot has read. */
export function typedWakeTag(tag: unknown, _copy: ThreadCopy): TypedView | null {
  if (field(tag, "tag") !== "inbox_answer") return null
  const attributes = field(tag, "attributes")
  const answers = answersTagBody(text(field(tag, "content")))
  // A single answer is passed on as plain text, and its question fills in for a missing attribute.
  // Two or more go on as a list instead, with null for the text.
  const [only] = answers ?? []
  return answered(
    text(field(attributes, "id")),
    text(field(attributes, "question")) ?? only?.question ?? null,
    text(field(attributes, "choice")),
    answers?.length === 1 ? only!.text : null,
    text(field(attributes, "document")),
    answers && answers.length > 1 ? answers : null
  )
}

export function reasonOf(view: TypedView | null): WakeReason | null {
  // A result already has the shape of a reason and is returned as it is; the two timed or
  // triggered kinds are renamed. Null, briefs, answers and connection changes are no reasons and
  // end in the default.
  switch (view?.kind) {
    case "result":
      return view
    case "schedule_fired":
      return { kind: "routine", name: view.name }
    case "trigger_fired":
      return { kind: "trigger", name: view.name }
    default:
      return null
  }
}
