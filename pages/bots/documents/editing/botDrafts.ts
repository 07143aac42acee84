import type { TextSave } from "#shared/records/bots/documentBodies.ts"
import { kept, type Account } from "../../../service/kept/index.ts"
import {
  createKeptDraft,
  Drafts,
  keptTextSchema,
  type SavedText,
  type SavedVersion,
  type TextDraft
} from "../../../service/text-drafts/index.ts"
import { createDadiVudTRPCClient, type DadiVudClient } from "../../procedures/index.ts"
import { movedPath } from "../open/documentMoves.ts"

/** What somebody has typed into documents of their bots, by path, until the service has it. */
export const keptBotDocuments = kept("bot documents", keptTextSchema, { limit: null })

/** By bot. They go when their user saves, and at no other time. */
const keptBotInstructions = kept("bot instructions", keptTextSchema, { limit: null })

/** By path. The chief has the same folder in each workspace, but drafts end with the account. */
const drafts = new Drafts<TextDraft>()

export const showBotDraft = drafts.show

/** The document has been deleted. What was typed stays. */
export class DocumentGone extends Error {}
/** It has another text than the one that was changed. */
class DocumentChanged extends Error {}

interface OpenedText {
  readonly account: Account
  readonly saved: SavedText
  readonly onSaved?: () => void
}

/** A document of a bot while its user edits it. */
export function openDocumentDraft(
  { documents }: DadiVudClient,
  path: string,
  { account, saved, onSaved }: OpenedText
): TextDraft {
  const place = { texts: keptBotDocuments(account), name: path }
  return drafts.open(path, () =>
    createKeptDraft(saved, place, {
      save: ({ content, expectedCurrentVersionId: base }) =>
        takenVersion(documents.save.mutate({ path, text: content, base })),
      readCurrent: () => readText(documents, path),
      isConflict,
      ...(onSaved && { onSaved })
    })
  )
}

/** What a bot goes by, while its user edits it. Until they save it is held: no bot acts on half a sentence. */
export function openInstructionsDraft(
  { instructions }: DadiVudClient,
  botId: string,
  { account, saved, onSaved }: OpenedText
): TextDraft {
  const place = { texts: keptBotInstructions(account), name: botId }
  const draft = createKeptDraft(saved, place, {
    save: ({ content, expectedCurrentVersionId: base }) =>
      takenVersion(instructions.save.mutate({ botId, text: content, base })),
    async readCurrent() {
      const { text, version, updatedAt } = await instructions.read.query({ botId })
      return { content: text, versionId: version, updatedAt: toDate(updatedAt) }
    },
    isConflict,
    ...(onSaved && { onSaved })
  })
  draft.hold(true)
  return draft
}

async function takenVersion(save: Promise<TextSave>): Promise<SavedVersion> {
  const answer = await save
  if (answer.kind === "missing") throw new DocumentGone()
  if (answer.kind === "conflict") throw new DocumentChanged()
  return { versionId: answer.view.version, updatedAt: toDate(answer.view.updatedAt) }
}

const isConflict = (error: unknown): boolean => error instanceof DocumentChanged

async function readText(documents: DadiVudClient["documents"], path: string): Promise<SavedText> {
  const answer = await documents.read.query({ path })
  if (answer.kind === "missing" || answer.body.kind !== "markdown") throw new DocumentGone()
  const { body, version, updatedAt } = answer
  return { content: body.text, versionId: version, updatedAt: toDate(updatedAt) }
}

/** Documents without a date count as written when they were read. */
export const toDate = (time: number | null): Date => new Date(time ?? Date.now())

/** What was typed belongs to nothing any more. */
export function forgetBotDraft(account: Account, path: string): void {
  const draft = drafts.get(path)
  draft?.hold(true)
  if (draft) drafts.forget(draft)
  keptBotDocuments(account).forget(path)
}

/** What was typed goes along with a document that has another name. */
export async function moveBotDrafts(account: Account, from: string, to: string): Promise<void> {
  const texts = keptBotDocuments(account)
  await texts.whenLoaded()
  for (const [path, text] of texts.find()) {
    const place = movedPath(path, from, to)
    if (place === null) continue
    forgetBotDraft(account, path)
    texts.write(place, text)
  }
}

/** Saves what the last run of the app could not. What somebody else has changed since waits for its user. */
export async function sendLeftBotDocuments(account: Account): Promise<void> {
  const texts = keptBotDocuments(account)
  await texts.whenLoaded()
  const left = texts.find()
  if (left.length === 0) return
  const client = createDadiVudTRPCClient()
  for (const [path] of left) {
    if (drafts.get(path)) continue
    const saved = await readText(client.documents, path).catch(() => null)
    if (saved) openDocumentDraft(client, path, { account, saved })
  }
}
