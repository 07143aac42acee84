import { fileLinkName } from "#shared/desktop/links/index.ts"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"

/** With `editor`, that one is not installed, and the system's own choice opened the file. */
export type LocalFileLinkOutcome = LinkOutcome | { readonly editor: string }

/** Tells the user what became of a link to a file of this machine, when it did not simply open. */
export function showFeedback(
  t: ReturnType<typeof useTranslations<"Links">>,
  outcome: LocalFileLinkOutcome,
  link: string | URL
): void {
  if (typeof outcome === "object") {
    toast.warning(t("local_file_link.editor_not_installed_default_app", { editor: outcome.editor }))
  } else if (outcome === "blocked") toast.error(t("local_file_link.unsupported"))
  else if (outcome === "missing") {
    toast.error(t("local_file_link.missing", { name: fileLinkName(link) }))
  } else if (outcome === "no_application" || outcome === "failed") {
    toast.error(t("local_file_link.open_error"))
  } else if (outcome === "declined" || outcome === "busy") {
    toast.info(t(`local_file_link.${outcome}`))
  }
}
