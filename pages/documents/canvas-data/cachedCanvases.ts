import { normalizeCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import type { CanvasList, CanvasUpdate, UpdatedCanvas } from "#shared/service/canva.ts"
import { keepForAccount } from "../../service/account-change/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** What a change can touch. All else of a record stays, whoever has written it meanwhile. */
type Changeable = Pick<CanvasRecord, "content" | "contentUpdatedAt" | "folder" | "files">

/** A version whose changes are on their way. */
interface Saving {
  /** As the service has it, as far as the page knows. */
  saved: Changeable
  /** The oldest first. */
  readonly changes: Change[]
}

interface Change {
  readonly update: CanvasUpdate
  readonly madeAt: Date
}

const savings = new Map<string, Saving>()
/** Chats whose documents were being read when a change began. */
const cutReads = new Set<string>()

keepForAccount({
  reset() {
    savings.clear()
    cutReads.clear()
  }
})

const listKey = (chatId: string) => procedureUtils.canva.all.queryKey({ chatId })

const nameOf = ({ chatId, id, version }: CanvasUpdate): string => `${chatId}/${id}@${version}`

/** A chat's documents, as far as the page knows them. */
export const readCachedCanvases = (chatId: string): readonly CanvasRecord[] =>
  queryClient.getQueryData<CanvasList>(listKey(chatId))?.items ?? []

/** An answer that is on its way tells how things were before. */
export async function cancelCanvasReads(chatId: string): Promise<void> {
  const queryKey = listKey(chatId)
  if (queryClient.isFetching({ queryKey }) > 0) cutReads.add(chatId)
  await queryClient.cancelQueries({ queryKey })
}

/**
 * After a change, whatever has become of it. A read that was cut off may have been the first to know of a new
 * version, and one that is still on its way may have been written before the change.
 */
export function readCanvasesAgain(chatId: string): void {
  const queryKey = listKey(chatId)
  if (cutReads.delete(chatId) || queryClient.isFetching({ queryKey }) > 0) {
    void queryClient.invalidateQueries({ queryKey })
  }
}

/** Shows a change before the service has taken it. */
export async function updateCachedCanva(update: CanvasUpdate): Promise<void> {
  await cancelCanvasReads(update.chatId)
  const saving = findSaving(update)
  if (!saving) return
  savings.set(nameOf(update), saving)
  saving.changes.push({ update, madeAt: new Date() })
  show(update, saving)
}

/** Takes over what the service has made of a change. Later changes stay on top of it. */
export function storeUpdatedCanva(update: CanvasUpdate, answer: UpdatedCanvas | null): void {
  const saving = findSaving(update)
  if (!saving) return
  const { content, contentUpdatedAt, folder, files } = answer ?? {}
  const sent = applyChange(saving.saved, { update, madeAt: new Date() })
  saving.saved = {
    content: content ?? sent.content,
    contentUpdatedAt: contentUpdatedAt ?? sent.contentUpdatedAt,
    folder: normalizeCanvasFolder(folder) ?? sent.folder,
    files: files ?? sent.files
  }
  settle(update, saving)
}

/** The service has refused a change. What has been typed since then stays. */
export function takeBackCanvaUpdate(update: CanvasUpdate): void {
  const saving = savings.get(nameOf(update))
  if (!saving) return
  const cached = findCached(update)
  const isReadSince = cached?.contentUpdatedAt.getTime() !== saving.changes.at(-1)?.madeAt.getTime()
  // Then it holds what others have changed meanwhile.
  if (cached && isReadSince) saving.saved = pickChangeable(cached)
  settle(update, saving)
}

export function storeCreatedCanva(canvas: CanvasRecord): void {
  queryClient.setQueryData<CanvasList>(listKey(canvas.chatId), (list) => {
    if (!list) return list
    const others = list.items.filter((other) => !isSameCanvasVersion(other, canvas))
    return { ...list, items: [...others, canvas] }
  })
}

function settle(update: CanvasUpdate, saving: Saving): void {
  const place = saving.changes.findIndex((change) => change.update === update)
  if (place >= 0) saving.changes.splice(place, 1)
  show(update, saving)
  if (saving.changes.length === 0) savings.delete(nameOf(update))
}

function show(version: CanvasUpdate, { saved, changes }: Saving): void {
  const shown = changes.reduce(applyChange, saved)
  queryClient.setQueryData<CanvasList>(
    listKey(version.chatId),
    (list) =>
      list && {
        ...list,
        items: list.items.map((canvas) =>
          isSameCanvasVersion(canvas, version) ? { ...canvas, ...shown } : canvas
        )
      }
  )
}

const applyChange = (canvas: Changeable, { update, madeAt }: Change): Changeable => ({
  ...canvas,
  content: update.content,
  contentUpdatedAt: madeAt,
  folder: normalizeCanvasFolder(update.folder) ?? canvas.folder
})

/** Undefined for a version that the page has no copy of. */
function findSaving(version: CanvasUpdate): Saving | undefined {
  const saving = savings.get(nameOf(version))
  if (saving) return saving
  const cached = findCached(version)
  return cached && { saved: pickChangeable(cached), changes: [] }
}

const findCached = (version: CanvasUpdate): CanvasRecord | undefined =>
  queryClient
    .getQueryData<CanvasList>(listKey(version.chatId))
    ?.items.find((canvas) => isSameCanvasVersion(canvas, version))

const pickChangeable = ({
  content,
  contentUpdatedAt,
  folder,
  files
}: CanvasRecord): Changeable => ({ content, contentUpdatedAt, folder, files })
