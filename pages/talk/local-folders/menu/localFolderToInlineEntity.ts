import type { ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import { CHIP_KINDS } from "../../composer/index.ts"

/** The folder as a message names it. */
export const localFolderToInlineEntity = ({ displayPath }: Pick<ShownFolder, "displayPath">) => ({
  id: displayPath,
  label: getLocalFolderMentionLabel(displayPath),
  subType: CHIP_KINDS.localFolder
})
