/*
 * Lists the folders of a chat with actions to add, name and take back, and below them the chips
 * for reading scope and approval. It keeps no data of its own: what it shows comes in as props,
 * and each press goes out through a callback. Arrow keys are caught at the outer element, before
 * the controls inside see them, and lead through actions and chips alike. The add button is
 * rendered in each state, which makes it the place where the focus can go when a row disappears.
 */
import { useEffect, useRef, type KeyboardEvent, type Ref } from "react"
import type { LocalBridgeState, ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import {
  IconArrowRotateClockwise,
  type IconComponent,
  IconFolderMinus,
  IconFolderPlus,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ApprovalModeChips } from "../approval-mode/ApprovalModeChips.tsx"
import type { ApprovalModeChoice } from "../approval-mode/useApprovalMode.ts"
import { ReadScopeChips } from "../read-scope/ReadScopeChips.tsx"
import type { ReadScopeChoice } from "../read-scope/useReadScope.ts"
import { LocalFolderRow } from "./LocalFolderRow.tsx"
import { moveFocus } from "./moveFocus.ts"

/** Why the assistant can't get to the folders right now. */
export type ConnectionProblem = Extract<LocalBridgeState, "reconnecting" | "failed">

export interface LocalFolderMenuProps {
  /** Undefined until they have been read. */
  readonly folders: readonly ShownFolder[] | undefined
  /**
   * Independent of the list: folders from an earlier read stay on show beside the retry action.
   * The skeleton stands only while there is neither a list nor a failure.
   */
  readonly hasFailed: boolean
  readonly problem: ConnectionProblem | null
  /** Folders are just being added or taken back. */
  readonly isBusy: boolean
  /**
   * Null leaves out the chips for the reading scope, while those for the approval mode stay.
   */
  readonly readScope: ReadScopeChoice | null
  readonly approvalMode: ApprovalModeChoice
  readonly onProblemShown: (problem: ConnectionProblem) => void
  readonly onTryAgain: () => void
  readonly onAdd: () => void
  readonly onMention: (folder: ShownFolder) => void
  readonly onRemove: (folders: readonly ShownFolder[]) => void
}

/** The folders of this computer that a chat may work in, and how freely. */
export function LocalFolderMenu({
  folders,
  hasFailed,
  problem,
  isBusy,
  readScope,
  approvalMode,
  onProblemShown,
  onTryAgain,
  onAdd,
  onMention,
  onRemove
}: LocalFolderMenuProps) {
  const t = useTranslations("Chat.chat_input.local_folder")
  const addButton = useRef<HTMLButtonElement>(null)
  // Reports a problem when it appears or turns into another one, so "reconnecting" followed by
  // "failed" gives two calls. A callback with a new identity would run this again for the same
  // problem.
  useEffect(() => {
    if (problem) onProblemShown(problem)
  }, [onProblemShown, problem])
  // Folders with a source come from elsewhere and can't be taken back here. Of three folders whose
  // sources are undefined, "project" and undefined, two remain, and the action that clears them
  // all appears. With one left, the button in its row is enough.
  const removable = folders?.filter(({ source }) => source === undefined) ?? []
  // Both the single rows and the clearing of all go through here, so the focus has moved before
  // the list changes.
  const remove = (removed: readonly ShownFolder[]): void => {
    // The button that was pressed goes with its folder, and the keys would go on from nowhere.
    addButton.current?.focus()
    onRemove(removed)
  }
  return (
    <div onKeyDownCapture={walk} className="flex min-h-0 flex-col overflow-y-auto">
      {problem && (
        <p role="status" className="px-3 pt-2.5 text-ui-xs text-muted">
          {t(`connection.${problem}`)}
        </p>
      )}
      <div className="flex flex-col gap-0.5 p-1">
        {folders?.map((folder) => (
          <LocalFolderRow
            key={folder.folderId}
            folder={folder}
            isBusy={isBusy}
            onMention={() => onMention(folder)}
            onRemove={() => remove([folder])}
          />
        ))}
        {folders?.length === 0 && (
          <p className="px-2 py-1.5 text-ui-sm text-muted">{t("nothing")}</p>
        )}
        {!folders && !hasFailed && <SivoSkeleton className="m-2 h-7" />}
        {hasFailed && (
          <Action icon={IconArrowRotateClockwise} label={t("retry")} onPress={onTryAgain} />
        )}
        <Action
          ref={addButton}
          icon={IconFolderPlus}
          label={t("add")}
          isBusy={isBusy}
          onPress={onAdd}
        />
        {removable.length > 1 && (
          <Action
            icon={IconFolderMinus}
            label={t("clear")}
            isBusy={isBusy}
            onPress={() => remove(removable)}
          />
        )}
      </div>
      <div className="border-t border-default">
        {readScope && <ReadScopeChips {...readScope} />}
        <ApprovalModeChips {...approvalMode} />
      </div>
    </div>
  )
}

function walk(event: KeyboardEvent<HTMLElement>): void {
  // Other keys pass untouched, so the chips keep their own handling of left and right.
  if (event.key === "ArrowDown") moveFocus(event, 1)
  if (event.key === "ArrowUp") moveFocus(event, -1)
}

interface ActionProps {
  readonly ref?: Ref<HTMLButtonElement>
  readonly icon: IconComponent
  readonly label: string
  readonly isBusy?: boolean
  readonly onPress: () => void
}

/**
 * While busy, the button is only marked as disabled and ignores presses itself. It can therefore
 * still be focused, which taking a folder back relies on.
 */
function Action({ ref, icon: Icon, label, isBusy = false, onPress }: ActionProps) {
  return (
    <button
      ref={ref}
      type="button"
      // Switched off for good it would lose the focus.
      aria-disabled={isBusy}
      onClick={() => !isBusy && onPress()}
      className="flex min-h-8 items-center gap-2.5 rounded-control px-2 py-1 text-start text-ui-sm outline-none hover:bg-state-hover focus:bg-state-hover off:opacity-45"
    >
      <Icon aria-hidden size={16} className="shrink-0 text-muted" />
      <span className="min-w-0 wrap-anywhere">{label}</span>
    </button>
  )
}
