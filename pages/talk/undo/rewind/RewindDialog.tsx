/*
 * Asks what to do with changed files before a chat is rewound: put them back, keep them or cancel.
 * Putting back runs through putBackNewestFirst, and its outcome is kept as progress. A run without
 * a stop closes the dialog and lets the chat go on; one with a stop leaves it open, tells the
 * trouble and offers another try. Two lists of rows are at work: the one from the first render,
 * and the current one, which shows how far things are.
 */
import { useState, type MouseEvent } from "react"
import type { UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import {
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle,
  SivoButton,
  useIsShown
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChangesDone } from "../ChangesDone.tsx"
import type { ChangeSetUndos } from "../ChangeSetUndos.tsx"
import { TroubleText } from "../TroubleText.tsx"
import { UndoneShare } from "../UndoneShare.tsx"
import { putBackNewestFirst, type PutBackProgress } from "./putBackNewestFirst.ts"

export interface RewindDialogProps {
  /** What can be put back, the newest first. */
  readonly rows: readonly UndoRow[]
  readonly undo: ChangeSetUndos["undo"]
  /**
   * True lets the chat go on, with the files put back or kept; false leaves it as it is.
   */
  readonly onClose: (isToRewind: boolean) => void
}

const start: PutBackProgress = { answeredCount: 0, putBackCount: 0, stop: null }

/** Offers to put files back before a chat goes on from an earlier message. */
export function RewindDialog({ rows, undo, onClose }: RewindDialogProps) {
  const t = useTranslations("Chat.change_set_undo.rewind")
  // Those that it has asked about, though their states change on the way.
  const [asked] = useState(rows)
  // Outlives a failed try, so that the next one is given what the last one reached.
  const [progress, setProgress] = useState(start)
  const [isPuttingBack, setIsPuttingBack] = useState(false)
  const isShown = useIsShown()

  const putBack = async (event: MouseEvent): Promise<void> => {
    // It would close.
    event.preventDefault()
    setIsPuttingBack(true)
    // The ids keep the order of the rows, newest first.
    const calls = { toolCallIds: asked.map(({ toolCallId }) => toolCallId), undo }
    // The last argument is a function because the dialog may go away while files are being put
    // back; a plain value would be the one from the click.
    const next = await putBackNewestFirst(calls, progress, () => isShown.current)
    // Null ends the run without an outcome: no state is set and onClose is not called.
    if (next === null) return
    setIsPuttingBack(false)
    setProgress(next)
    // With a stop the dialog stays, and the button then says to try again.
    if (next.stop === null) onClose(true)
  }
  const { answeredCount, stop } = progress
  return (
    <SivoAlertDialog open onOpenChange={(opens) => !opens && onClose(false)}>
      <SivoAlertDialogContent>
        <SivoAlertDialogHeader>
          <SivoAlertDialogTitle>{t("title")}</SivoAlertDialogTitle>
          <SivoAlertDialogDescription>
            {t("description", { count: asked.length })}
          </SivoAlertDialogDescription>
        </SivoAlertDialogHeader>
        <div className="text-ui-md">
          <ChangesDone titles={asked.flatMap(({ title }) => title ?? [])} />
        </div>
        {isPuttingBack && (
          <div className="text-ui-md">
            <UndoneShare share={readUndoneShare(asked, rows)} />
          </div>
        )}
        {stop && !isPuttingBack && (
          <div className="flex flex-col gap-y-2 text-ui-md">
            {answeredCount > 0 && (
              <p>{t("progress", { count: answeredCount, total: asked.length })}</p>
            )}
            <TroubleText trouble={stop} />
          </div>
        )}
        <SivoAlertDialogFooter>
          <SivoAlertDialogCancel>{t("cancel")}</SivoAlertDialogCancel>
          <SivoButton variant="secondary" isDisabled={isPuttingBack} onClick={() => onClose(true)}>
            {t("keep")}
          </SivoButton>
          <SivoAlertDialogAction isLoading={isPuttingBack} onClick={(event) => void putBack(event)}>
            {t(stop ? "try_again" : "put_back")}
          </SivoAlertDialogAction>
        </SivoAlertDialogFooter>
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
}

/** Of all that was asked about: `rows` are those that are still to be put back. */
function readUndoneShare(asked: readonly UndoRow[], rows: readonly UndoRow[]): number | undefined {
  // The first row that tells a share is taken as the one in progress. A share of 0 is kept, since
  // only undefined is left out.
  const [current] = rows.flatMap(({ undoneShare }) => undoneShare ?? [])
  // With 4 asked about, 3 still to go and the current one half done, this is 4 - 3 + 0.5 = 1.5,
  // and the share is 1.5 / 4 = 0.375.
  const undone = asked.length - rows.length + (current ?? 0)
  // Before anything is done there is no share to show, and an empty list is not divided by zero.
  return undone > 0 ? undone / asked.length : undefined
}
