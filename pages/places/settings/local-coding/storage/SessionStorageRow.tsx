/*
 * Puts a session's checkbox beside a menu that shows its folders, archives it or deletes it. The
 * row does none of this itself: each item calls a function from the parent, which decides whether
 * to ask first. The props for the checkbox are passed through as one object, and the snapshot
 * serves only to work out what deleting would free.
 */
import { memo } from "react"
import type { StorageSnapshot } from "#shared/desktop/local-code-storage/rpc.ts"
import {
  IconBoxArchive,
  IconDots,
  IconFolder,
  IconTrash,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { DeleteEstimateText } from "./DeleteEstimateText.tsx"
import { estimateDelete } from "./estimates.ts"
import { SessionChoice, type SessionChoiceProps } from "./SessionChoice.tsx"
import type { SessionRow } from "./sessionRows.ts"

/** What is done with one session. */
export interface RowActions {
  readonly onArchive: (row: SessionRow) => void
  readonly onDelete: (row: SessionRow) => void
  /**
   * Takes the kind and the id in one string, such as "history:tides" or "worktree:harbour/tides",
   * so a single function serves both menu items.
   */
  readonly onReveal: (entryId: string) => void
}

export interface SessionStorageRowProps extends SessionChoiceProps, RowActions {
  /**
   * A new snapshot is a new prop, so memo lets each row draw again when one arrives. That keeps
   * the estimate beside the delete item in step with the figures.
   */
  readonly snapshot: StorageSnapshot
}

/** A session in the list of all. */
export const SessionStorageRow = memo(function SessionStorageRow({
  snapshot,
  onArchive,
  onDelete,
  onReveal,
  ...choice
}: SessionStorageRowProps) {
  const t = useTranslations("settings.local_coding.storage")
  // These two are read from the same object that goes on to the checkbox, so a busy session has
  // its tick and its menu disabled together.
  const { row, isDisabled = false } = choice
  const { sessionId, archived, title } = row.session
  return (
    <div className="flex items-center gap-2 py-1">
      <SessionChoice {...choice} />
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconDots}
            isDisabled={isDisabled}
            aria-label={t("row.more", { title: title || t("untitled") })}
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          <SivoDropdownMenuItem icon={IconFolder} onSelect={() => onReveal(`history:${sessionId}`)}>
            {t("row.show_history")}
          </SivoDropdownMenuItem>
          {row.worktree && (
            <SivoDropdownMenuItem
              icon={IconFolder}
              onSelect={() => onReveal(`worktree:${row.worktree?.id}`)}
            >
              {t("row.show_worktree")}
            </SivoDropdownMenuItem>
          )}
          <SivoDropdownMenuSeparator />
          {!archived && (
            <SivoDropdownMenuItem icon={IconBoxArchive} onSelect={() => onArchive(row)}>
              {t("row.archive")}
            </SivoDropdownMenuItem>
          )}
          <SivoDropdownMenuItem icon={IconTrash} isDestructive onSelect={() => onDelete(row)}>
            {t("row.delete")}
            <DeleteEstimateText estimate={estimateDelete(sessionId, snapshot)} />
          </SivoDropdownMenuItem>
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </div>
  )
})
