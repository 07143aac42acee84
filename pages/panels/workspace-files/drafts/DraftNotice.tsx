/*
 * Shows a bar over a file whose draft is not saved, with buttons for the ways out. The state is
 * checked in order: a missing file first, then a conflict, then a failed or paused save. Each case
 * leads to a different call of the editor: `restore`, `overwrite` or `save`, while dropping the
 * edits is offered in all of them.
 */
import type { ReactNode } from "react"
import {
  copyTextToClipboard,
  SivoButton,
  SivoTypographyP,
  toast
} from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import type { LoadedFile } from "./FileDraft.ts"
import type { FileDraftEditor } from "./useFileDraftEditor.ts"

export interface DraftNoticeProps {
  readonly t: ModuleTranslator
  readonly name: string
  readonly editor: FileDraftEditor
  /** Null when the file is gone. */
  readonly file: LoadedFile | null
  readonly isComparing: boolean
  readonly onCompare: (isComparing: boolean) => void
}

/** Says over a file why what was written is not saved, and what can be done about it. */
export function DraftNotice({ t, name, editor, file, isComparing, onCompare }: DraftNoticeProps) {
  const { draft, isConflictShown, isSaving, save, discard, overwrite, restore } = editor
  // While a save runs, a missing file is no reason for a notice yet.
  if (!draft || draft.saved || (!file && isSaving)) return null
  const dropEdits = () => {
    // `discard` hands back the function that undoes it, which the toast keeps for as long as it is
    // there.
    const bringBack = discard()
    const undo = () => {
      // `id` is declared further down, which works because this runs only on a click, after the
      // toast exists.
      toast.dismiss(id)
      // False means that the draft could not be brought back, so the user is told.
      if (!bringBack()) toast.error(t("draft_undo_late", { name }))
    }
    const id = toast.info({
      title: t("draft_dropped", { name }),
      actions: [{ children: t("draft_undo"), onClick: undo }]
    })
  }
  const drop = <NoticeButton label={t("draft_take_theirs")} onClick={dropEdits} />
  if (!file) {
    const copy = async () => {
      // Copying leaves the draft alone, so the notice stays and the other choices remain.
      const isCopied = await copyTextToClipboard(draft.text)
      if (isCopied) toast.success(t("draft_copied"))
      else toast.error(t("draft_copy_failed"))
    }
    return (
      <Notice text={t(draft.failed ? "draft_failed" : "draft_gone", { name })}>
        <NoticeButton label={t(draft.failed ? "try_again" : "draft_restore")} onClick={restore} />
        <NoticeButton label={t("draft_copy")} onClick={() => void copy()} />
        {drop}
      </Notice>
    )
  }
  // This comes before the failed and paused marks: a paused draft with a conflict must offer the
  // comparison, not a plain save.
  if (isConflictShown) {
    return (
      <Notice text={t("draft_conflict", { name })}>
        <NoticeButton
          label={t(isComparing ? "draft_edit" : "draft_compare")}
          onClick={() => onCompare(!isComparing)}
        />
        <NoticeButton label={t("draft_keep_mine")} onClick={overwrite} />
        {drop}
      </Notice>
    )
  }
  // An ordinary unsaved draft gets no notice.
  if (!draft.failed && !draft.paused) return null
  return (
    <Notice text={t(draft.failed ? "draft_failed" : "draft_paused", { name })}>
      <NoticeButton label={t(draft.failed ? "try_again" : "save")} onClick={save} />
      {drop}
    </Notice>
  )
}

/**
 * The alert role lets screen readers announce the text when it appears.
 */
function Notice({ text, children }: { readonly text: string; readonly children: ReactNode }) {
  return (
    <div
      role="alert"
      className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-2 border-b border-default bg-basic-yellow-subtle px-3 py-2"
    >
      <SivoTypographyP size="sm" className="min-w-40 flex-1 wrap-anywhere">
        {text}
      </SivoTypographyP>
      <div className="flex flex-wrap gap-1.5">{children}</div>
    </div>
  )
}

function NoticeButton({
  label,
  onClick
}: {
  readonly label: string
  readonly onClick: () => void
}) {
  return (
    <SivoButton size="xs" variant="secondary" onClick={onClick}>
      {label}
    </SivoButton>
  )
}
