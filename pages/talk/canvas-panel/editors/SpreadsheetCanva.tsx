/*
 * Shows a workbook in a grid, saves edits through the document's draft and lets the user compare
 * both sides of a conflict. The viewer gets the file and the saving for the side that is looked
 * at: mine can be edited and carries comments, theirs is only read. While the answer writes, or
 * when the record's folder holds no workbook, a file card takes the grid's place; the viewer also
 * gets that card as its other way. Actions in the grid are reported together with the message they
 * belong to.
 */
import { useMemo, useState } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { isSpreadsheetCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { track } from "../../../base/telemetry/index.ts"
import { readCachedCanvases } from "../../../documents/canvas-data/index.ts"
import {
  LateSpreadsheetViewer,
  type PendingEdits,
  type SpreadsheetAction,
  type SpreadsheetFile,
  type SpreadsheetSaving,
  type SpreadsheetSelection
} from "../../../editors/workbook/index.ts"
import type { ChosenText } from "../../../parts/saving/index.ts"
import type { TextDraft } from "../../../service/text-drafts/index.ts"
import type { ReviewComment } from "../../composer/index.ts"
import { useAskedLinkOpener } from "../../message-parts/index.ts"
import { getCanvaTracking } from "../../open-canvas/index.ts"
import { getDraftPlace } from "../drafts/canvaDrafts.ts"
import { applyEditedText } from "../drafts/editedText.ts"
import { useOwnDrafts } from "../drafts/useOwnDrafts.ts"
import { useTextDraftState } from "../drafts/useTextDraftState.ts"
import { CanvaFileCard } from "./CanvaFileCard.tsx"
import { getSpreadsheetCanvasTelemetryTarget } from "./getSpreadsheetCanvasTelemetryTarget.ts"
import { SpreadsheetConflict } from "./SpreadsheetConflict.tsx"
import { useAnchoredComments } from "./useAnchoredComments.tsx"

interface SpreadsheetCanvaProps {
  /** With what its draft has. */
  readonly canva: CanvasRecord
  readonly label: string
  readonly isWriting: boolean
  readonly draft: TextDraft | null
  readonly onPendingEdits: (pending: PendingEdits | null) => void
}

/** A workbook in its grid. Its file can be taken along where the grid can't show it. */
export function SpreadsheetCanva({
  canva,
  label,
  isWriting,
  draft,
  onPendingEdits
}: SpreadsheetCanvaProps) {
  const other = useTextDraftState(draft)?.other ?? null
  const [looksAt, setLooksAt] = useState<ChosenText>("mine")
  // Worked out anew each time, since `looksAt` may still be "theirs" after a conflict is settled.
  // With `other` null it gives "mine", so the user's own grid comes back without resetting the
  // state.
  const shown = other && looksAt === "theirs" ? "theirs" : "mine"
  // Built like the user's own record, but from the other text, so both sides pass through the same
  // useWorkbookFile.
  const theirs = useMemo(
    () => other && { ...canva, ...applyEditedText(canva, other.content) },
    [canva, other]
  )
  const file = useWorkbookFile(theirs && shown === "theirs" ? theirs : canva, label)
  const { openWorkbook } = useOwnDrafts()
  // A string is compared by value, so the memo below holds as long as the place has the same
  // parts, even if the object is a new one.
  const place = JSON.stringify(getDraftPlace(canva))
  // Null without a draft, which leaves the viewer nothing to save to. Otherwise the draft's own
  // saving is extended by the callback for pending edits.
  const ownSaving = useMemo<SpreadsheetSaving | null>(
    () => draft && { ...openWorkbook(place, draft), onPendingEdits },
    [draft, onPendingEdits, openWorkbook, place]
  )
  // Theirs gets no saving. That also changes the viewer's key, from the place to "theirs", so
  // React mounts a fresh viewer and nothing typed crosses from one side to the other.
  const saving = shown === "mine" ? ownSaving : null
  const { openLink, question } = useAskedLinkOpener()
  const comments = useAnchoredComments(canva, "spreadsheet", isSheetAnchor)
  const card = <CanvaFileCard canva={canva} />
  // Returns only after the hooks above have run, so their order stays the same when writing ends
  // and the grid appears.
  if (!file || isWriting) return card
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {draft && other && (
        <SpreadsheetConflict
          canva={canva}
          draft={draft}
          other={other}
          shown={shown}
          onShow={setLooksAt}
        />
      )}
      <LateSpreadsheetViewer
        // What is typed belongs to one text, and whoever can only read types nothing.
        key={saving?.place ?? shown}
        file={file}
        saving={saving}
        // Both have nearly the same in them.
        showToasts={shown === "mine"}
        onOpenLink={openLink}
        comments={shown === "mine" ? comments : null}
        onSpreadsheetAction={(action) => trackAction(canva, action)}
        otherWays={card}
      />
      {question}
    </div>
  )
}

/** Null for a folder without a workbook. */
function useWorkbookFile(
  { id: canvaId, version: canvaVersion, folder }: CanvasRecord,
  name: string
): SpreadsheetFile | null {
  // Depends on the single fields and not on the record, so a new record object with the same
  // folder, version and name keeps the same file object.
  return useMemo(
    () => (isSpreadsheetCanvasFolder(folder) ? { name, canvaId, canvaVersion, folder } : null),
    [name, canvaId, canvaVersion, folder]
  )
}

/**
 * Reports nothing when no target is found among the cached documents of the chat. An id or version
 * that is null is left out of the event, as spreading `false` adds no field; a version of 0 would
 * still be sent, because the test is against null.
 */
function trackAction(canva: CanvasRecord, action: SpreadsheetAction): void {
  const target = getSpreadsheetCanvasTelemetryTarget(canva, readCachedCanvases(canva.chatId))
  if (!target) return
  const { assistantMessageId, assistantMessageVersion } = target
  track(TrackingEventName.CANVA_SPREADSHEET_ACTION, {
    ...getCanvaTracking(canva),
    ...(assistantMessageId !== null && { message_id: assistantMessageId }),
    ...(assistantMessageVersion !== null && { message_version: assistantMessageVersion }),
    ...action
  })
}

/**
 * Narrows the type for useAnchoredComments, so that only anchors made in a spreadsheet reach the
 * grid.
 */
const isSheetAnchor = (
  anchor: ReviewComment["anchor"]
): anchor is ReviewComment["anchor"] & SpreadsheetSelection => anchor.type === "spreadsheet"
