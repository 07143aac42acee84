import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import type { ApprovalOptionId, ApprovalPrompt } from "./approvalPromptTracking.ts"

/** The others are counted. */
export const MAX_ALLOW_FOR_CHAT_LABEL_FOLDERS = 2

/** Gives what stands on the buttons of an approval. */
export function useApprovalOptionLabel({
  kind = "change",
  folders
}: Pick<ApprovalPrompt, "kind"> & {
  /** The chat's folders, by name. */
  readonly folders: readonly string[]
}): (option: ApprovalOptionId) => string {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const format = useFormatter()
  const named = folders.slice(0, MAX_ALLOW_FOR_CHAT_LABEL_FOLDERS)
  const count = folders.length - named.length
  return (option) => {
    if (option === "allow_once" || option === "reject") return t(`${kind}.${option}`)
    return t(option, { folders: format.list(count > 0 ? [...named, t("more", { count })] : named) })
  }
}
