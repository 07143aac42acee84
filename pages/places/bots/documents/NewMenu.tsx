/*
 * Offers a menu with one entry for a new folder and two for bringing files or a whole folder. The
 * upload entries click hidden file inputs through refs, and the browser then opens its chooser.
 * Both inputs report to the same handler, which passes the chosen files to onFiles.
 */
import { useRef } from "react"
import {
  IconFilePlus,
  IconFolderPlus,
  IconFolderUpload,
  IconPlus,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface NewMenuProps {
  readonly onNewFolder: () => void
  /**
   * Gets the files of both inputs. Those of a chosen folder carry their place within it in
   * webkitRelativePath.
   */
  readonly onFiles: (files: Iterable<File>) => void
}

/** Makes folders, and brings files and folders of this machine. */
export function NewMenu({ onNewFolder, onFiles }: NewMenuProps) {
  const t = useTranslations("Bots.documents_view")
  // The inputs stand beside the menu and not in its content, so they are there to report a choice
  // whether or not the menu is still open.
  const files = useRef<HTMLInputElement>(null)
  const folder = useRef<HTMLInputElement>(null)
  const take = ({ target }: { readonly target: HTMLInputElement }): void => {
    // The files are copied into an array before the value is cleared, because clearing it empties
    // the input's own list. A null list becomes an empty array.
    onFiles([...(target.files ?? [])])
    // The same files can be chosen again.
    target.value = ""
  }
  return (
    <>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton variant="secondary" icon={IconPlus}>
            {t("new")}
          </SivoButton>
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          <SivoDropdownMenuItem icon={IconFolderPlus} onClick={onNewFolder}>
            {t("new_folder")}
          </SivoDropdownMenuItem>
          <SivoDropdownMenuItem icon={IconFilePlus} onClick={() => files.current?.click()}>
            {t("upload_files")}
          </SivoDropdownMenuItem>
          <SivoDropdownMenuItem icon={IconFolderUpload} onClick={() => folder.current?.click()}>
            {t("upload_folder")}
          </SivoDropdownMenuItem>
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
      <input ref={files} type="file" multiple hidden onChange={take} />
      <input ref={folder} type="file" webkitdirectory="" hidden onChange={take} />
    </>
  )
}
