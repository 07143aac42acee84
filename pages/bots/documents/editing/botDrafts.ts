import type { TextSave as TextSaveAnswer } from "#shared/records/bots/documentBodies.ts"
import { kept, type Account } from "../../../service/kept/index.ts"
import {
  createKeptDraft,
  Drafts,
  keptTextSchema,
  type SavedText,
  type TextDraft
} from "../../../service/text-drafts/index.ts"
import { movedPath } from "../open/documentMoves.ts"

/** What somebody has typed into documents of their bots, by path, until the service has it. */
export const keptBotDocuments = kept("bot documents", keptTextSchema, { limit: null })

/** By path. The chief has the same folder in each workspace, but drafts end with the account. */
const drafts = new Drafts<TextDraft>()

export const showBotDraft = drafts.show

/** The document has been deleted. What was typed stays. */
export class DocumentGone extends Error {}
/** It has another text than the one that was changed. */
class DocumentChanged extends Error {}

export interface BotTextCalls {
  readonly save: (text: string, base: string) => Promise<TextSaveAnswer>
  /** Fails with `DocumentGone` where there is none. */
  readonly read: () => Promise<SavedText>
  readonly onSaved: (text: SavedText) => void
}

/** A document of a bot while its user edits it. */
export function openBotDraft(
  account: Account,
  path: string,
  saved: SavedText,
  { save, read, onSaved }: BotTextCalls
): TextDraft {
  return drafts.open(path, () =>
    createKeptDraft(
      saved,
      { texts: keptBotDocuments(account), name: path },
      {
        async save({ content, expectedCurrentVersionId }) {
          const answer = await save(content, expectedCurrentVersionId)
          if (answer.kind === "missing") throw new DocumentGone()
          if (answer.kind === "conflict") throw new DocumentChanged()
          return { versionId: answer.view.version, updatedAt: toDate(answer.view.updatedAt) }
        },
        readCurrent: read,
        isConflict: (error) => error instanceof DocumentChanged,
        onSaved
      }
    )
  )
}

/** Documents without a date count as written when they were read. */
export const toDate = (time: number | null): Date => new Date(time ?? Date.now())

/** Whether something was typed that the service doesn't have. */
export const hasBotDraft = (account: Account, path: string): boolean =>
  keptBotDocuments(account).read(path) !== null

/** What was typed goes along with a document that has another name. */
export async function moveBotDrafts(account: Account, from: string, to: string): Promise<void> {
  const texts = keptBotDocuments(account)
  await texts.whenLoaded()
  for (const [path, text] of texts.find()) {
    const place = movedPath(path, from, to)
    if (place === null) continue
    const draft = drafts.get(path)
    draft?.hold(true)
    if (draft) drafts.forget(draft)
    texts.write(place, text)
    texts.forget(path)
  }
}
