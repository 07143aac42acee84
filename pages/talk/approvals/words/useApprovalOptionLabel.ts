/*
 * Returns a function that words each option of a prompt, naming chat folders up to a limit and
 * counting the rest.
 */
import {
  MAX_ALLOW_FOR_CHAT_LABEL_FOLDERS,
  type ApprovalOptionId,
  type HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"

/** Gives what stands on the buttons of a prompt. */
export function useApprovalOptionLabel(
  prompt: HeldApprovalPrompt
): (option: ApprovalOptionId) => string {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const format = useFormatter()
  const folders = prompt.kind === "change" ? prompt.chatFolders : []
  const named = folders
    .slice(0, MAX_ALLOW_FOR_CHAT_LABEL_FOLDERS)
    .map((folder) => getLocalFolderMentionLabel(folder))
  // Folders beyond the limit are counted, not named: with a limit of 2, five folders give two
  // names and "more" with 3. At 0 the "more" entry is left out.
  const count = folders.length - named.length
  return (option) => {
    if (option === "allow_once" || option === "reject") return t(`${prompt.kind}.${option}`)
    return t(option, { folders: format.list(count > 0 ? [...named, t("more", { count })] : named) })
  }
}
