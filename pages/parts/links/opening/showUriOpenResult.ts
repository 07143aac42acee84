import { fileLinkName } from "#shared/desktop/links/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import type { UriOpenResult } from "./linkOpenOutcomes.ts"

export type UriLinkTranslator = ReturnType<typeof useTranslations<"Code.session.thread.uri_link">>

/** Of which only the scheme is known. */
interface UnnamedLink {
  readonly protocol: string
}

/** Tells the user what became of a link, when it did not simply open. */
export function showUriOpenResult(
  t: UriLinkTranslator,
  result: UriOpenResult,
  url: URL | UnnamedLink
): void {
  const scheme = url.protocol
  if (result === "error" || result === "launch-failed") toast.error(t("open_error"))
  else if (result === "unhandled") toast.error(t("unsupported", { scheme }))
  else if (result === "no-application") toast.error(t("no_application", { scheme }))
  else if (result === "missing-file") {
    toast.error("href" in url ? t("missing_file", { name: fileLinkName(url) }) : t("missing"))
  } else if (result === "declined" || result === "busy") toast.info(t(result))
}
