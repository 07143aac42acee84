/*
 * Takes over files whose address lies under the artifact path of this origin, and turns the result
 * of the download into a message for the user.
 */
import { ARTIFACT_FILE_PATH } from "#shared/records/chat-files/artifactFiles.ts"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations, useFormatFileSize } from "../../base/i18n/index.ts"
import { downloadArtifactFile } from "./artifact-files/downloadArtifactFile.ts"
import type { OpenDocument } from "./saveDocument.ts"

/** Gives what opens a file of a message. It takes those that answers have made, and saves them. */
export function useOpenWorkAttachment(): OpenDocument {
  const t = useTranslations("Chat.file_display.download_problem")
  const formatSize = useFormatFileSize()
  return async ({ url, name }) => {
    // False hands the file back to saveDocument, which then fetches it itself.
    if (url.origin !== location.origin || !url.pathname.startsWith(ARTIFACT_FILE_PATH)) return false
    // Any method but "fetch" asks with HEAD first, so a refusal is known before the browser starts
    // saving.
    const result = await downloadArtifactFile({ method: "browser", url: url.href, name })
    if (result.type === "downloaded") return true
    const refusal = result.type === "refused" ? result.refusal : null
    toast.error({
      title: t("download_failed.title"),
      description:
        refusal?.reason === "too_large"
          ? t("refused.too_large", { limit: formatSize(refusal.maxSignedBytes) })
          : refusal
            ? t(`refused.${refusal.reason}`)
            : t("download_failed.cause")
    })
    // True after a failure too: the user has been told, and false would make saveDocument try the
    // same address again.
    return true
  }
}
