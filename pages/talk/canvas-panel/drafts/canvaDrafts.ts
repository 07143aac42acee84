import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { CanvasUpdate, NewCanvas, UpdatedCanvas } from "#shared/service/canva.ts"
import { findCorrections } from "../../../documents/canvas-records/index.ts"
import { hasOtherWindows } from "../../../service/kept/index.ts"
import {
  extractProcedureErrorDetails,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"
import {
  createKeptDraft,
  Drafts,
  type KeptTexts,
  type TextDraft,
  type SavedText,
  type SavedVersion,
  type TextSave
} from "../../../service/text-drafts/index.ts"
import { applyEditedText, readEditedText } from "./editedText.ts"
import type { DraftPlace } from "./keptCanvases.ts"

/** How changes reach the service. They also show in the page's copies. */
export interface CanvaSaves {
  readonly create: (canvas: NewCanvas) => Promise<CanvasRecord>
  readonly update: (update: CanvasUpdate) => Promise<UpdatedCanvas | null>
}

export interface DraftOwner {
  readonly saves: CanvaSaves
  /** Null for a temporary chat: nothing of it may stay on the disk. */
  readonly texts: KeptTexts | null
}

const drafts = new Drafts<TextDraft>()

export const showCanvaDraft = drafts.show

/**
 * The text of a document while it is edited. A version of the assistant and its corrections are one text:
 * the first change to it makes the version with the corrections.
 */
export function getCanvaDraft(canva: CanvasRecord, { saves, texts }: DraftOwner): TextDraft {
  const name = JSON.stringify(getDraftPlace(canva))
  return drafts.open(name, () => {
    const looks = new Looks(canva)
    return createKeptDraft(
      toSavedText(canva),
      { texts, name },
      {
        save: (save) => saveCanva(canva, save, { saves, looks }),
        readCurrent: async () => toSavedText(await readCurrent(canva, 0)),
        isConflict: isChangedElsewhere
      }
    )
  })
}

/** Says when a save has to look what other machines have made of the document. */
class Looks {
  readonly #intervalMs: number
  #last = -Infinity

  constructor({ type }: CanvasRecord) {
    // Who writes over a workbook unseen takes more than a sentence. A text is saved with every few words,
    // and all documents of the chat come with a look.
    this.#intervalMs = type === "spreadsheet" ? 0 : 15_000
  }

  readonly isDue = (): boolean => Date.now() - this.#last >= this.#intervalMs

  readonly note = (): void => {
    this.#last = Date.now()
  }
}

/** Of the version that somebody has corrected, also for the corrections. */
export function getDraftPlace({
  chatId,
  id,
  version,
  role,
  parentId,
  parentVersion
}: CanvasRecord): DraftPlace {
  const isCorrection = role === "user" && parentId !== null && parentVersion !== null
  return isCorrection ? [chatId, parentId, parentVersion] : [chatId, id, version]
}

/** The version that holds the newest text of a place. */
export function findNewest(
  versions: readonly CanvasRecord[],
  [, id, version]: DraftPlace
): CanvasRecord | undefined {
  const started = versions.find((canva) => canva.id === id && canva.version === version)
  return (started && findCorrections(versions, started)) ?? started
}

export const toSavedText = (canva: CanvasRecord): SavedText => ({
  content: readEditedText(canva),
  ...toSavedVersion(canva)
})

export const toSavedVersion = ({
  version,
  contentUpdatedAt
}: Pick<CanvasRecord, "version" | "contentUpdatedAt">): SavedVersion => ({
  versionId: `${version}@${contentUpdatedAt.getTime()}`,
  updatedAt: contentUpdatedAt
})

/** The document's version that a draft rests on now. Null while another text has come in between. */
export function getDraftVersion({ saved }: { readonly saved: SavedVersion | null }): number | null {
  const version = Number.parseInt(saved?.versionId ?? "", 10)
  return Number.isNaN(version) ? null : version
}

/** Another window, or another person in this chat, has changed the document. */
class ChangedElsewhere extends Error {}

export const isChangedElsewhere = (error: unknown): boolean =>
  error instanceof ChangedElsewhere || extractProcedureErrorDetails(error)?.code === "CONFLICT"

/**
 * One window after the other, and each looks first what the one before has saved: the service would write
 * over it. A save that takes its time can look again before it comes to that.
 */
export const saveInTurn = <Saved>(
  canva: CanvasRecord,
  { expectedVersionId, looksAtOthers }: SavePlan,
  save: (current: CanvasRecord, lookAgain: () => Promise<unknown>) => Promise<Saved>
): Promise<Saved> =>
  navigator.locks.request(`document ${JSON.stringify(getDraftPlace(canva))}`, async () => {
    const current = await requireVersion(canva, expectedVersionId, looksAtOthers ? 0 : Infinity)
    return await save(current, () => requireVersion(canva, expectedVersionId, 0))
  })

async function requireVersion(
  canva: CanvasRecord,
  expectedVersionId: string,
  staleTime: number
): Promise<CanvasRecord> {
  const current = await readCurrent(canva, staleTime)
  if (toSavedVersion(current).versionId !== expectedVersionId) throw new ChangedElsewhere()
  return current
}

interface TextSaves {
  readonly saves: CanvaSaves
  readonly looks: Looks
}

interface SavePlan {
  readonly expectedVersionId: string
  /** The service knows more than the page. */
  readonly looksAtOthers: boolean
}

async function saveCanva(
  canva: CanvasRecord,
  { content, expectedCurrentVersionId: expectedVersionId }: TextSave,
  { saves, looks }: TextSaves
): Promise<SavedVersion> {
  const looksAtOthers = looks.isDue() || (await hasOtherWindows())
  const saved = await saveInTurn(canva, { expectedVersionId, looksAtOthers }, async (current) => {
    const { chatId, id, version, role } = current
    const change = applyEditedText(current, content)
    if (role === "assistant") {
      const parent = { parentId: id, parentVersion: version }
      return toSavedVersion(await saves.create({ chatId, ...parent, ...change }))
    }
    const answer = await saves.update({ chatId, id, version, ...change })
    return toSavedVersion({ version, contentUpdatedAt: answer?.contentUpdatedAt ?? new Date() })
  })
  if (looksAtOthers) looks.note()
  return saved
}

/** As the page knows it, if that is no older than so many milliseconds. */
export async function readCurrent(canva: CanvasRecord, staleTime: number): Promise<CanvasRecord> {
  const { chatId } = canva
  const list = procedureUtils.canva.all.queryOptions({ chatId }, { staleTime })
  return findNewest((await queryClient.fetchQuery(list)).items, getDraftPlace(canva)) ?? canva
}
