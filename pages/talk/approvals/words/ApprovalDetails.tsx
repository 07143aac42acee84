/*
 * Renders what a prompt touches at three levels of detail: a list with a row for each folder, a
 * single line of the first names, and a line for protected files. The summary may name just some
 * of the files and folders and count the others, so each part adds a remainder to the names it
 * shows.
 */
import type {
  ApprovalSummary,
  FolderLine,
  ProtectedFiles
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { Names } from "./Names.tsx"
import { toPlaceValues } from "./Places.tsx"

/** Enough to recognise what it is about. */
const MAX_FOLDED_NAMES = 3

/** Names what changes, folder by folder. */
export function FolderLines({
  folders,
  otherFolderCount
}: Pick<ApprovalSummary, "folders" | "otherFolderCount">) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  return (
    <ul className="grid gap-1">
      {folders.map((folder, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- long paths may look the same
        <li key={index} className="wrap-anywhere">
          <FolderNames {...folder} />
        </li>
      ))}
      {otherFolderCount > 0 && (
        <li className="text-muted">{t("other_folders", { count: otherFolderCount })}</li>
      )}
    </ul>
  )
}

function FolderNames({ names, otherCount, noun, ...place }: FolderLine) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  // With no names at all, the remainder stands alone and needs the noun: five unnamed files read
  // as a count of files, not as "more".
  const sayRest = () =>
    names.length === 0
      ? t("counted", { noun, count: otherCount })
      : t("more", { count: otherCount })
  const list = <Names names={names} rest={otherCount > 0 ? sayRest() : null} />
  return t.rich("folder", { ...toPlaceValues(place), names: () => list })
}

/** The first names of all folders, on one line. */
export function FoldedNames({
  folders,
  otherFolderCount
}: Pick<ApprovalSummary, "folders" | "otherFolderCount">) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const names = folders.flatMap((folder) => folder.names)
  const shown = names.slice(0, MAX_FOLDED_NAMES)
  // Folders that only carry counts give no line here, even if otherCount is above zero.
  if (shown.length === 0) return null
  // Starts with the names cut off here and adds those the folders left unnamed. Two folders with
  // two names each, one of them with otherCount 1, show three names and count 1 + 1 = 2.
  const otherCount = folders.reduce(
    (count, folder) => count + folder.otherCount,
    names.length - shown.length
  )
  const counted = otherCount > 0 ? t("more", { count: otherCount }) : null
  // The files in unlisted folders are not part of otherCount, so a number would be too low; the
  // uncounted wording replaces it.
  return (
    <p className="wrap-anywhere text-muted">
      <Names names={shown} rest={otherFolderCount > 0 ? t("more_uncounted") : counted} />
    </p>
  )
}

/** Passwords, keys and the like: they are never changed without a word. */
export function ProtectedFilesLine({ displayPaths, otherCount }: ProtectedFiles) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const rest = otherCount > 0 ? t("protected_files_more", { count: otherCount }) : null
  const paths = <Names arePaths names={displayPaths} rest={rest} />
  // The count covers named and unnamed files together: two paths and otherCount 3 give 5.
  return (
    <p className="wrap-anywhere">
      {t.rich("protected_files", {
        count: displayPaths.length + otherCount,
        paths: () => paths
      })}
    </p>
  )
}
