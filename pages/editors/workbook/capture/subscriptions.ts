/*
 * Ties what happens in the grid to the capture of edits. Before a command runs it may be
 * cancelled, and otherwise `editCapture` records it; once it has run, or values have changed,
 * `editCapture` turns the event into a result, which goes to the listener's callbacks. Two more
 * subscriptions only report attempts at changes that aren't possible: presses on sheet tabs, and
 * refusals that the grid announces with a message. What each function returns ends its
 * subscription, so the caller has to keep it and dispose of it.
 */
import type { LocaleService } from "@univerjs/core"
import type { SheetPermissionCheckController } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { ArrowDirection, SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import type { Disposable } from "../univer/disposables.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"
import {
  getBlockedChange,
  getUniverSelectionDirection,
  isBlockedUnsupportedSpreadsheetCommand
} from "./blockedCommands.ts"
import type { EditEvidence } from "./CapturedWorkbook.ts"
import { type EditListener, handleUniverEditCaptureResult } from "./captureResult.ts"
import type { EditCapture } from "./createEditCapture.ts"

interface CaptureSubscription {
  readonly api: FUniver
  readonly editCapture: EditCapture
  /**
   * A function, because the evidence is read afresh for each event and not once when subscribing.
   */
  readonly getEditEvidence: () => EditEvidence
}

/** Asks before each command whether it may run. */
export const subscribeToUniverBeforeCommands = ({
  api,
  contract,
  editCapture,
  isEditable,
  onSelectionMoveRequest,
  onBlockedEdit
}: {
  readonly api: FUniver
  readonly contract: SpreadsheetUniverContract
  readonly editCapture: EditCapture
  /**
   * Asked again for each command, so a change of mode takes effect without subscribing anew.
   */
  readonly isEditable: () => boolean
  readonly onSelectionMoveRequest: (direction: ArrowDirection) => boolean
  readonly onBlockedEdit: (trigger: string) => void
}): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    // An edit that may not happen is stopped before it is recorded, so the capture holds nothing
    // from before a command that never runs. Commands that are no edits go on to the checks below.
    if (!isEditable() && editCapture.isEdit(event)) {
      event.cancel = true
      return
    }
    editCapture.recordBeforeCommand(event)
    const direction = getUniverSelectionDirection(event, contract)
    // True means that the host has taken over the move, so the grid must not make it as well. With
    // false, the grid moves its own selection.
    if (direction && onSelectionMoveRequest(direction)) event.cancel = true
    if (!isBlockedUnsupportedSpreadsheetCommand(event.id, contract)) return
    event.cancel = true
    // Not each blocked command has a change to name. Those without one are cancelled silently.
    const change = getBlockedChange(event.id, contract)
    if (change) onBlockedEdit(change)
  })

export const subscribeToUniverExecutedCommands = ({
  api,
  editCapture,
  getEditEvidence,
  onLayoutChange,
  ...callbacks
}: CaptureSubscription &
  EditListener & { readonly onLayoutChange?: (() => void) | undefined }): Disposable =>
  api.addEvent(api.Event.CommandExecuted, (event) => {
    // Runs for each executed command, edit or not, and before the capture, so it has to be cheap
    // and mustn't count on a captured edit.
    onLayoutChange?.()
    handleUniverEditCaptureResult(editCapture.captureCommand(event, getEditEvidence()), callbacks)
  })

/** Results of formulas come with the same event. They are handed to `onCalculated`, for no person has changed them. */
export function subscribeToUniverValueChanges({
  api,
  editCapture,
  getEditEvidence,
  onCalculated,
  ...callbacks
}: CaptureSubscription &
  EditListener & {
    readonly onCalculated?: ((changes: readonly SpreadsheetWorkbookChange[]) => void) | undefined
  }): Disposable {
  return api.addEvent(api.Event.SheetValueChanged, ({ payload, effectedRanges }) => {
    const change = { effectedRanges, causedBy: payload.id, params: payload.params }
    // The capture sees changes by formulas too. Only afterwards is it decided who hears of the
    // result: for formulas, any result other than "captured" is dropped.
    const result = editCapture.captureValueChange(change, getEditEvidence())
    if (!editCapture.isOfFormulas(change)) handleUniverEditCaptureResult(result, callbacks)
    else if (result.kind === "captured") onCalculated?.(result.changes)
  })
}

/** Two presses on the tab of a sheet would give it another name. */
export function subscribeToSheetNameEdits(
  host: HTMLElement,
  onBlockedEdit: (trigger: string) => void
): Disposable {
  const onPress = ({ target }: Event): void => {
    // The press may land on something inside the tab, hence `closest`. An event target need not be
    // an element, and only elements have that method.
    const isTab = target instanceof Element && target.closest("[data-u-comp=slide-tab-item]")
    if (isTab) onBlockedEdit("sheets")
  }
  // Listens in the capture phase, so the host hears of the press before the elements inside it and
  // none of them can keep it back. Removal needs the same `true`, or the listener would stay.
  host.addEventListener("dblclick", onPress, true)
  return { dispose: () => host.removeEventListener("dblclick", onPress, true) }
}

/** What was tried, by the grid's key for the message that refuses it. Null for what is no edit. */
const UNIVER_BLOCKED_EDIT_TRIGGER_BY_MESSAGE_KEY: Readonly<Record<string, string | null>> = {
  "sheets-ui.permission.dialog.editErr": "edit",
  "sheets-ui.permission.dialog.pasteErr": "paste",
  "sheets-ui.permission.dialog.cutErr": "cut",
  "sheets-ui.permission.dialog.setStyleErr": "style",
  "sheets-ui.permission.dialog.setRowColStyleErr": "size",
  "sheets-ui.permission.dialog.operatorSheetErr": "sheet",
  "sheets-ui.permission.dialog.copyErr": null,
  "sheets-ui.permission.dialog.workbookCopyErr": null
}

/** Tells what somebody tried to change where nothing can be changed. */
export function subscribeToUniverBlockedEdits({
  getPermissionCheck,
  getTranslate,
  onBlockedEdit
}: {
  readonly getPermissionCheck: () => SheetPermissionCheckController
  readonly getTranslate: () => LocaleService["t"]
  readonly onBlockedEdit: (trigger: string) => void
}): Disposable | null {
  // If the translations or the permission check can't be had, the failure is logged and the caller
  // gets null: the workbook goes on without these reports.
  try {
    const translate = getTranslate()
    // The event carries the translated text and not its key, so the table is turned round, from
    // text to trigger. The texts are those at the time of subscribing.
    const triggers = new Map(
      Object.entries(UNIVER_BLOCKED_EDIT_TRIGGER_BY_MESSAGE_KEY).map(([key, trigger]) => [
        translate(key),
        trigger
      ])
    )
    const subscription = getPermissionCheck().triggerPermissionUIEvent$.subscribe((message) => {
      const trigger = triggers.get(message)
      // Null and undefined differ here. The text for "copyErr" gives null and is passed over, the
      // one for "pasteErr" gives "paste", and a text that isn't in the map gives undefined, which
      // is reported as "other".
      if (trigger !== null) onBlockedEdit(trigger ?? "other")
    })
    return { dispose: () => subscription.unsubscribe() }
  } catch (error) {
    logFailure("Spreadsheet blocked edits cannot be reported", error)
    return null
  }
}
