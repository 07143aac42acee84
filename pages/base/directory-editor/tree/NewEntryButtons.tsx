/*
 * Draws two icon buttons that start a new file or folder. Both come from one table and pass an
 * empty parent path, which stands for the top.
 */
import {
  IconFilePlus,
  IconFolderPlus,
  SivoButton,
  SivoButtonTooltip
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { DirectoryTreeModel } from "./useDirectoryTree.ts"

/**
 * `as const` keeps the entry types as literals; widened to plain strings, they would not fit
 * `startNew`.
 */
const buttons = [
  { entryType: "file", icon: IconFilePlus, text: "new_file" },
  { entryType: "directory", icon: IconFolderPlus, text: "new_folder" }
] as const

/** For the top level. The menu of a row creates things beside it. */
export function NewEntryButtons({ startNew }: Pick<DirectoryTreeModel, "startNew">) {
  // The buttons show an icon only, so the same text serves as the accessible name and as the
  // tooltip.
  const t = useTranslations("DirectoryEditor")
  return (
    <div className="flex shrink-0 justify-end gap-0.5 px-1.5 pt-1.5">
      {buttons.map(({ entryType, icon, text }) => (
        <SivoButton
          key={entryType}
          variant="ghost"
          mode="icon-only"
          size="xs"
          icon={icon}
          aria-label={t(text)}
          onClick={() => startNew(entryType, "")}
        >
          <SivoButtonTooltip>{t(text)}</SivoButtonTooltip>
        </SivoButton>
      ))}
    </div>
  )
}
