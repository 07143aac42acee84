/*
 * Turns what local sessions ask into entries for the inbox. `describe` builds the part that open
 * and settled asks share; `toLocalEntry` and `toSettledLocalEntry` then add the line and the text
 * that a search looks through. How a settled ask ended is found in steps: `outcomeOf` tries to
 * name the answer through `chosenAnswerOf`, and falls back on a general word. No state is kept
 * here, and the words come in as an argument.
 */
import type { InboxShellEntry, RowLine } from "../model/InboxEntry.ts"
import { placingOf, type Placing } from "../model/placingOf.ts"
import {
  readAnswer,
  readPermission,
  readQuestions,
  settledQaItemsOf,
  type LocalAsk,
  type SettledLocalAsk
} from "./localAsk.ts"
import { approvalTitle, type LocalAskWords } from "./localAskWords.tsx"

export const LOCAL_ASKS_SOURCE_ID = "local-asks"
export const LOCAL_ASKS_OWNER_KEY = "local-sessions"

export interface LocalInboxEntry extends InboxShellEntry {
  /** Of how many questions there are; left out for a wish to do something. */
  readonly questionCount?: number
  readonly whereKind: "folder"
}

/** Something that waits, or that was answered a moment ago: then with how. */
export function toLocalEntry(
  local: LocalAsk,
  placing: Placing,
  words: LocalAskWords,
  settledLine?: string | null
): LocalInboxEntry {
  const common = describe(local, placing, words)
  const { ownerName, where } = common
  // A settled entry whose answer cannot be named gets the general word, as `settledLine` is then
  // null or left out. One that still waits shows its folder instead, or just the owner where the
  // folder has no name.
  const end = placing.kind === "settled" ? (settledLine ?? words.answered) : where
  return {
    ...common,
    line: end === null ? [ownerName] : [ownerName, ` · ${end}`],
    searchText: joinLines([...searched(local, common), ...askWordsOf(local), settledLine])
  }
}

export function toSettledLocalEntry(
  settled: SettledLocalAsk,
  words: LocalAskWords
): LocalInboxEntry {
  const { closedAt } = settled.ask
  const placing = placingOf({ kind: settled.kind, status: "closed", settledAt: closedAt }, closedAt)
  const common = describe(settled, placing, words)
  const outcome = outcomeOf(settled, words)
  const answers = settledQaItemsOf(settled).flatMap(({ question, answer }) => [question, answer])
  return {
    ...common,
    line: [common.ownerName, ` · ${outcome}`] satisfies RowLine,
    searchText: joinLines([
      ...searched(settled, common),
      ...askWordsOf(settled),
      outcome,
      ...answers
    ])
  }
}

/** What the user has answered, as far as it can be said in a line. */
export function chosenAnswerOf(
  settled: Pick<SettledLocalAsk, "kind" | "callback">,
  words: Pick<LocalAskWords, "formatPermissionOption" | "cancelTurn">
): string | null {
  // Null means that no words were found, and callers put their own in place. Answers to several
  // questions are joined, so "Yes" and "Blue" give "Yes, Blue"; an empty result becomes null as
  // well.
  const { kind, callback } = settled
  if (kind === "user_input") {
    return (
      settledQaItemsOf(settled)
        .map(({ answer }) => answer)
        .join(", ") || null
    )
  }
  const value = readAnswer(callback)
  if (!value || !("optionId" in value)) return null
  const options = readPermission(callback)?.options ?? []
  // An option that was offered comes first, so `cancel_turn` gets the general words only if no
  // option has that id.
  const option = options.find(({ optionId }) => optionId === value.optionId)
  if (option) return words.formatPermissionOption(option)
  return value.optionId === "cancel_turn" ? words.cancelTurn : null
}

export function outcomeOf(settled: SettledLocalAsk, words: LocalAskWords): string {
  const { outcome } = settled.ask
  // The kind is itself the key of the word: a new kind of outcome needs a word of the same name.
  if (outcome.kind !== "answered") return words[outcome.kind]
  const chosen = chosenAnswerOf(settled, words)
  // A named option wins over `isDeclined`, so a declined ask still says which option was picked,
  // if that is known.
  return chosen ?? (outcome.isDeclined ? words.declined : words.answered)
}

type AnyAsk = Pick<LocalAsk | SettledLocalAsk, "key" | "kind" | "ask" | "callback">

function describe({ key, ask, callback }: AnyAsk, placing: Placing, words: LocalAskWords) {
  const permission = readPermission(callback)
  const questions = readQuestions(callback)
  // A permission decides the title before any question does; with neither, the general word stands
  // in.
  const title = permission
    ? approvalTitle(permission.effect, words)
    : (questions[0]?.question ?? words.request)
  return {
    key,
    sourceId: LOCAL_ASKS_SOURCE_ID,
    placing,
    createdAt: ask.openedAt,
    ownerKey: LOCAL_ASKS_OWNER_KEY,
    ownerName: ask.title || words.untitled,
    ...(questions.length > 0 && { questionCount: questions.length }),
    title,
    where: nameFolder(ask.cwd),
    whereKind: "folder"
  } as const
}

/** A session that was begun without a folder works in one of the app's own, which has an id for a name. */
const namelessFolder = /[\\/]scratch[\\/][\da-f-]{36}$/

/**
 * Takes the last part that is not empty, with either kind of slash: "/work/shop/" splits into "",
 * "work", "shop", "" and gives "shop". A bare "/" has no such part and gives null.
 */
const nameFolder = (path: string | null): string | null =>
  path === null || namelessFolder.test(path)
    ? null
    : (path.split(/[\\/]/).findLast(Boolean) ?? null)

/**
 * The whole path is searched, so a parent folder finds the entry too although the row shows only
 * the last name.
 */
const searched = (
  { ask }: AnyAsk,
  { title, ownerName }: Pick<LocalInboxEntry, "title" | "ownerName">
) => [title, ownerName, ask.cwd]

function askWordsOf({ callback }: AnyAsk): readonly (string | undefined)[] {
  const permission = readPermission(callback)
  if (permission) return [permission.reason, permission.effect.display.summary]
  return readQuestions(callback).flatMap(({ question, context, options }) =>
    [question, context].concat(options)
  )
}

/**
 * Empty parts drop out. The line breaks keep the end of one part from running into the start of
 * the next and matching as one word.
 */
const joinLines = (words: readonly (string | null | undefined)[]): string =>
  words.filter(Boolean).join("\n")
