/*
 * Shows one tool call with its changes, and either a button that undoes them or a label that says
 * why there is none. The row comes from outside, while the outcome of the last try is kept here;
 * toShownStatus makes one status of the two. That status picks button or label, and together with
 * the outcome it decides which trouble is told below.
 */
import { useState } from "react"
import type { UndoResult, UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import { CHANGE_SET_UNDO_STATES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useCallDescription } from "./CallDescription.tsx"
import { ChangesDone } from "./ChangesDone.tsx"
import type { ChangeSetUndos } from "./ChangeSetUndos.tsx"
import type { ToolCall } from "./listToolCalls.ts"
import { StateLabel } from "./StateLabel.tsx"
import { toShownStatus } from "./toShownStatus.ts"
import { isTrouble, toStep, type UndoTrouble } from "./toStep.ts"
import { TroubleText } from "./TroubleText.tsx"
import { UndoneShare } from "./UndoneShare.tsx"

export interface UndoLineProps {
  readonly call: ToolCall
  readonly row: UndoRow
  readonly undo: ChangeSetUndos["undo"]
}

/** What a tool call has changed, and the way back. */
export function UndoLine({ call, row, undo }: UndoLineProps) {
  const t = useTranslations("Chat.change_set_undo")
  const name = useCallDescription(call)
  /** Undefined before anybody has tried, null when nobody has answered. */
  const [result, setResult] = useState<UndoResult | null>()
  // Lives as long as this component does. The row's undoneShare covers an undo that was started
  // before it was mounted.
  const [isUndoing, setIsUndoing] = useState(false)
  // Here it makes no difference whether nobody has tried or nobody has answered, so both are
  // passed as null. findTrouble gets the raw result, as it has to tell them apart.
  const status = toShownStatus(row, result ?? null)
  const trouble = findTrouble(status, result)
  const trashedCount = result?.type === "undone" ? result.trashedCount : 0

  const handleUndo = async (): Promise<void> => {
    setIsUndoing(true)
    // A rejected undo ends as null, just like a refused one, so the line below is reached and the
    // button stops loading.
    setResult(await undo(call.id).catch(() => null))
    setIsUndoing(false)
  }
  return (
    <li>
      <div className="flex min-h-6 items-center gap-x-2">
        <span className="line-clamp-2 min-w-0 wrap-anywhere">
          <bdi>{name}</bdi>
        </span>
        {status.state === CHANGE_SET_UNDO_STATES.undoable ? (
          <>
            <SivoButton
              variant="ghost"
              size="xs"
              aria-label={t("undo_call", { name })}
              // Somebody may have left the chat and come back meanwhile.
              isLoading={isUndoing || row.undoneShare !== undefined}
              onClick={() => void handleUndo()}
            >
              {t("undo")}
            </SivoButton>
            <UndoneShare share={row.undoneShare} />
          </>
        ) : (
          <span role="status" className="shrink-0 text-subtle">
            <StateLabel state={status.state} />
          </span>
        )}
      </div>
      {row.title && <ChangesDone titles={[row.title]} />}
      {trouble && <TroubleText trouble={trouble} />}
      {trashedCount > 0 && <p>{t("trashed", { count: trashedCount })}</p>}
    </li>
  )
}

/** What the state alone does not say. */
function findTrouble(
  { state, reason }: ReturnType<typeof toShownStatus>,
  result: UndoResult | null | undefined
): UndoTrouble | null {
  // Files that are back need no explanation, whatever an earlier try has said.
  if (state === CHANGE_SET_UNDO_STATES.undone) return null
  // Undefined means no try yet and gives no step; null goes through toStep like any other outcome.
  const step = result === undefined ? null : toStep(result)
  // The trouble of a try counts only while another try is possible. Once the state is, say,
  // expired, it gives way to the reason of the status, or to nothing if there is none.
  if (state === CHANGE_SET_UNDO_STATES.undoable && step && isTrouble(step)) return step
  return reason === undefined ? null : { type: "not_undoable", reason }
}
