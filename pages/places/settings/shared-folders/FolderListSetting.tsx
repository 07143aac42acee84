/*
 * Shows one list of folders with a button to add one, and for each folder its path, an optional
 * choice and a button to remove it. It keeps no folders itself: adding and removing go to the
 * caller, and the rows follow the `folders` it passes in. While `isBusy` is set, the add and
 * remove buttons are disabled.
 */
import { useRef, type ReactNode } from "react"
import type { FolderList } from "#shared/desktop/computer-access/folderSettings.ts"
import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import {
  IconFolder,
  IconFolderBan,
  IconFolderPlus,
  IconXmark,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"

/**
 * The least a folder needs to be listed. Callers may pass a richer type, and `renderChoice` then
 * gets its other fields too.
 */
interface ListedFolder {
  readonly folderId: string
  readonly displayPath: string
  readonly isAvailable?: boolean
}

export interface FolderListSettingProps<Folder extends ListedFolder> {
  readonly list: FolderList
  readonly folders: readonly Folder[]
  readonly isBusy: boolean
  readonly onAdd: () => void
  readonly onRemove: (folderId: string) => void
  /** What is set for one of them. */
  readonly renderChoice?: (folder: Folder & { readonly name: string }) => ReactNode
}

/** Folders that are the same for all chats. */
export function FolderListSetting<Folder extends ListedFolder>({
  list,
  folders,
  isBusy,
  onAdd,
  onRemove,
  renderChoice
}: FolderListSettingProps<Folder>) {
  const t = useTranslations("settings.sharedFolders")
  const addButton = useRef<HTMLButtonElement>(null)
  // Every list other than "allowed" gets the icon of a barred folder.
  const Icon = list === "allowed" ? IconFolder : IconFolderBan
  // The list's name also forms the search id and the text keys: "allowed" gives
  // "sharedFolders.allowed" and "allowed.title". The search leads here only if its entry has the
  // same id.
  return (
    <SettingsSearchTarget searchId={`sharedFolders.${list}`}>
      <div className="flex flex-wrap items-center gap-x-6 gap-y-2 pt-3.25 text-ui-sm">
        <div className="min-w-40 flex-1">
          <h3 className="font-medium">{t(`${list}.title`)}</h3>
          <p className="text-muted">{t(`${list}.description`)}</p>
        </div>
        <SivoButton
          ref={addButton}
          variant="secondary"
          icon={IconFolderPlus}
          isDisabled={isBusy}
          onClick={onAdd}
        >
          {t("add")}
        </SivoButton>
      </div>
      <ul className="grid gap-1 py-2">
        {folders.map((folder) => {
          // A folder that does not say whether it is available counts as available; an explicit
          // false adds the note below its path.
          const { folderId, displayPath, isAvailable = true } = folder
          // The short name goes to the choice and into the remove button's label, where an icon
          // alone would not tell which folder is meant.
          const name = getLocalFolderMentionLabel(displayPath)
          // Keyed by id, so a row stays with its folder when another one is removed. The path is
          // set left to right even where the interface runs the other way.
          return (
            <li key={folderId} className="flex min-h-9 flex-wrap items-center gap-2.5 text-ui-sm">
              <Icon aria-hidden size={16} className="shrink-0 text-muted" />
              <span className="min-w-32 flex-1 wrap-anywhere">
                <bdi dir="ltr">{displayPath}</bdi>
                {!isAvailable && <span className="block text-ui-xs text-subtle">{t("gone")}</span>}
              </span>
              {renderChoice?.({ ...folder, name })}
              <SivoButton
                variant="ghost"
                size="sm"
                mode="icon-only"
                icon={IconXmark}
                aria-label={t("remove", { name })}
                isDisabled={isBusy}
                onClick={() => {
                  // The button goes with its folder, and the keys would go on from nowhere.
                  addButton.current?.focus()
                  // Comes after the focus has moved, while the pressed button is still on the
                  // page.
                  onRemove(folderId)
                }}
              />
            </li>
          )
        })}
      </ul>
    </SettingsSearchTarget>
  )
}
