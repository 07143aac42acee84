import { useEffect } from "react"
import {
  inlineEntityToSlashNodeAttrs,
  useChatComposer,
  type SubMenuCallbacks
} from "../../composer/index.ts"
import { LocalFolderMenu, type LocalFolderMenuProps } from "./LocalFolderMenu.tsx"
import { localFolderToInlineEntity } from "./localFolderToInlineEntity.ts"

export interface LocalFolderSubMenuProps
  extends SubMenuCallbacks, Omit<LocalFolderMenuProps, "onAdd" | "onMention"> {
  /** Keep the same one: it hears of each opening once. */
  readonly onOpen: () => unknown
  /** The menu was seen, and is closed. Keep the same one. */
  readonly onViewed: () => void
  /** Settles when the system's dialog has closed. */
  readonly addFolder: () => Promise<void>
}

/** The folders in the menu of a composer, which can also name them in its text. */
export function LocalFolderSubMenu({
  close,
  onDialogOpenChange,
  afterClose,
  onOpen,
  onViewed,
  addFolder,
  ...menuProps
}: LocalFolderSubMenuProps) {
  const composer = useChatComposer()
  useEffect(() => void onOpen(), [onOpen])
  useEffect(() => afterClose(onViewed), [afterClose, onViewed])
  return (
    <LocalFolderMenu
      {...menuProps}
      onAdd={() => {
        onDialogOpenChange(true)
        void addFolder().then(() => onDialogOpenChange(false))
      }}
      onMention={(folder) => {
        composer.insertChip(inlineEntityToSlashNodeAttrs(localFolderToInlineEntity(folder)))
        close()
      }}
    />
  )
}
