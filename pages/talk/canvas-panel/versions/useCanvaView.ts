import { useEffect, useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { findCorrections } from "../../../documents/canvas-records/index.ts"
import type { TextDraft } from "../../../service/text-drafts/index.ts"
import { useMoveToSavedVersion } from "../../open-canvas/index.ts"
import { findNewest, getDraftPlace, showCanvaDraft, toSavedText } from "../drafts/canvaDrafts.ts"
import { useOwnDrafts } from "../drafts/useOwnDrafts.ts"
import { useDraftVersion } from "../drafts/useTextDraftState.ts"

export interface CanvaView {
  readonly canva: CanvasRecord
  /** Null where nothing can be changed. */
  readonly draft: TextDraft | null
  /** Another one means another document: then nothing of the editor goes on. */
  readonly key: number
}

interface OpenCanva {
  readonly canva: CanvasRecord
  readonly versions: readonly CanvasRecord[] | undefined
  /** Whether the person may change documents of this chat. */
  readonly canEdit: boolean
}

/** What the editor of the open document shows, and how long it stays the same editor. */
export function useCanvaView({ canva, versions, canEdit }: OpenCanva): CanvaView {
  const { open } = useOwnDrafts()
  const openView = (before: CanvaView | null): CanvaView => {
    const draft = canEdit && canTypeInto(canva, versions ?? []) ? open(canva) : null
    const isSame = before !== null && goesOn(before, canva, draft)
    return { canva, draft, key: (before?.key ?? 0) + (isSame ? 0 : 1) }
  }
  const [state, setState] = useState(() => ({ canEdit, view: openView(null) }))
  const isNew = !isSameVersion(state.view.canva, canva) || state.canEdit !== canEdit
  // Only then: the first change makes a version with corrections, and typing goes on in the same editor.
  const view = isNew ? openView(state.view) : state.view
  if (isNew) setState({ canEdit, view })

  useFollowDraft(view, versions)
  return view
}

/** The open document is the version that its draft rests on. What others write there joins in. */
function useFollowDraft(
  { canva, draft }: CanvaView,
  versions: readonly CanvasRecord[] | undefined
): void {
  const moveToSaved = useMoveToSavedVersion()
  useEffect(() => (draft ? showCanvaDraft(draft) : undefined), [draft])
  useEffect(() => {
    const newest = draft && versions && findNewest(versions, getDraftPlace(canva))
    if (newest) draft.takeIn(toSavedText(newest))
  }, [draft, versions, canva])

  const version = useDraftVersion(draft) ?? canva.version
  useEffect(() => {
    if (version === canva.version) return
    const next = versions?.find((other) => other.id === canva.id && other.version === version)
    if (next) moveToSaved(next)
  }, [version, versions, canva, moveToSaved])
}

const editableTypes: ReadonlySet<string> = new Set([
  "text/markdown",
  "slides",
  "table",
  "code",
  "react",
  "mermaid",
  "text/html",
  "image/svg+xml"
])

/** Whoever has corrected a version goes on in the corrections: there is one set of them for each. */
export const canTypeInto = (canva: CanvasRecord, versions: readonly CanvasRecord[]): boolean =>
  canva.version > 0 &&
  !canva.readonly &&
  editableTypes.has(canva.type) &&
  (canva.role === "user" || findCorrections(versions, canva) === undefined)

/** To people, a draft and the finished document are one, and so are a version and their first change to it. */
function goesOn(before: CanvaView, canva: CanvasRecord, draft: TextDraft | null): boolean {
  if (isSameVersion(before.canva, canva)) return true
  if (draft !== null && draft === before.draft) return true
  const { version, type, messageId, messageVersion } = before.canva
  return (
    version === 0 &&
    canva.version > 0 &&
    type === canva.type &&
    messageId === canva.messageId &&
    messageVersion === canva.messageVersion
  )
}

const isSameVersion = (a: CanvasRecord, b: CanvasRecord): boolean =>
  a.chatId === b.chatId && a.id === b.id && a.version === b.version
