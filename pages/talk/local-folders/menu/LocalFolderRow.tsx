/*
 * Shows one folder as a wide button with its name, a note and its path, next to a small button
 * that takes it back. The wide button works only if the assistant gets into the folder and the
 * caller can name it in a message. The second button is there only for folders without a source,
 * since the others are set elsewhere.
 */
import type { ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import {
  IconFolder,
  IconFolderBan,
  IconXmark,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { FittingPath } from "./FittingPath.tsx"
import { isAuthorized } from "./pickOutcome.ts"

export interface LocalFolderRowProps {
  readonly folder: ShownFolder
  readonly isBusy: boolean
  /** Absent where there is no message. */
  readonly onMention?: () => void
  readonly onRemove: () => void
}

/** A press names the folder in the message that is being written. */
export function LocalFolderRow({ folder, isBusy, onMention, onRemove }: LocalFolderRowProps) {
  const t = useTranslations("Chat.chat_input.local_folder")
  const { displayPath, source } = folder
  const name = getLocalFolderMentionLabel(displayPath)
  const note = findNote(folder)
  // Decides the icon and the press together. For a closed folder the label is left undefined too,
  // so that the visible name, note and path serve as the button's name.
  const isOpen = isAuthorized(folder)
  const Icon = isOpen ? IconFolder : IconFolderBan
  return (
    <div className="flex items-center rounded-control pe-1.5 focus-within:bg-state-hover hover:bg-state-hover">
      <button
        type="button"
        disabled={!isOpen || !onMention}
        aria-label={isOpen && onMention ? t("mention", { name }) : undefined}
        onClick={onMention}
        className="flex min-h-11 min-w-0 flex-1 items-center gap-2.5 rounded-control px-2 py-1.5 text-start text-ui-sm outline-none focus-visible:bg-state-pressed"
      >
        <Icon aria-hidden size={16} className="shrink-0 text-muted" />
        <span className="min-w-0 flex-1">
          <bdi className="block truncate">{name}</bdi>
          {note && <span className="block text-ui-xs text-subtle">{t(`notes.${note}`)}</span>}
          <FittingPath path={displayPath} />
        </span>
      </button>
      {source === undefined && (
        <SivoButton
          variant="ghost"
          size="2xs"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("remove", { name })}
          isDisabled={isBusy}
          onClick={onRemove}
        />
      )}
    </div>
  )
}

/** What is special about it: first why the assistant does not get in. */
function findNote({ isAvailable, isExcluded, source }: ShownFolder) {
  // The order matters when several reasons hold: a missing folder that is also excluded gets
  // "gone". An available one with the source "project" falls through to "project", and one without
  // a source gets no note.
  if (!isAvailable) return "gone"
  if (isExcluded || source === "excluded") return "excluded"
  return source
}
